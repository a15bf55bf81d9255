// The way of the Tab key through a form.
#pragma once

class QWidget;

// Makes the Tab key follow the form's layouts from the top left, for a form whose controls are made in another order.
void tabAlongLayout(QWidget& form);
