#pragma once

class Pictures;
class Visitor;

// Each order pad with an order in it, at its three sizes; then what such an order leads to.
void showPads(Pictures& pictures, Visitor& visitor);
