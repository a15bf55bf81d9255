// The sounds of AI orders, which a brokerage may lay beside the program.
#pragma once

// `kind` 0: AIOrder_EL.wav, 1: AIOrder_SL.wav. Returns at once; silent when the file is not there.
void PlayAIOrderSound(int kind);
