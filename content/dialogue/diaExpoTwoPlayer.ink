// The seventh beat, for people who stand at a show. Halfway through, the second player takes over.

EXTERNAL setDialogueType(kind)

VAR type = "Passive"
VAR P1ControlName = "Space"
VAR P2ControlName = "F"
VAR AnyControlName = "any button"
VAR TopStripColor = ""
VAR BottomStripColor = ""

=== expoTwoPlayer0 ===
~ setDialogueType("Active")
Zir_prehit: Hands! Just what I ordered.
[1P] Zir: Press {P1ControlName} if you can hear me.
[2P] Zir: Press {AnyControlName} if you can hear me.
-> END

=== expoTwoPlayer0NoInput ===
Zir: That one there: {P1ControlName}.
-> END

=== expoTwoPlayer1 ===
Farmer: I'm not fussy. I'm waiting for lunch.
Zir: Six beats run down his blanket. Leave those alone.
[1P] Zir_prehit: Press {P1ControlName} on the seventh.
[2P] Zir_prehit: One each. Press on the seventh.
-> END

=== expoTwoPlayer01Nurse ===
Zir: Nurse Qoru counts for you.
-> END

=== expoTwoPlayer1Perfect ===
Farmer_happy: Right in the middle of me.
-> END

=== expoTwoPlayer1Miss ===
Farmer_barely: I'm a bit beside myself.
Zir: Count out loud. Press as you say "seven".
-> END

=== expoTwoPlayer1NoInput ===
Zir: That was it. Next seven, press.
-> END

=== expoTwoPlayer2 ===
[1P] Zir_happy: And again!
[2P] Zir_happy: Now the other hand!
-> END

=== expoTwoPlayer3 ===
Farmer_happy: I can see my feet from here.
-> END

=== expoTwoPlayer4 ===
Zir: Now she stops counting. You don't.
-> END

=== expoTwoPlayer5 ===
Farmer_happy: There you are, boys.
Zir_happy: Two metres shorter! Upstairs with you.
-> END

=== expoTwoPlayerEveryBeat ===
Zir_missed: Not all of them!
Farmer_barely: I've been churned.
-> END

=== expoTwoPlayerEveryBeat2 ===
Farmer: That's butter now.
Zir: Six for him. One for you.
-> END
