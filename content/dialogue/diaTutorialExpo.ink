// The same lesson. The name of the button is all that differs, and the game fills that in.
INCLUDE diaExpoTwoPlayer.ink
