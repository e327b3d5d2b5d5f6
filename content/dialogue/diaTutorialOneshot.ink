// Changes of pace: the cue tells how long the wait is.

EXTERNAL setDialogueType(kind)

VAR type = "Passive"

=== NoMusic ===
~ setDialogueType("Active")
Zir: The Minister speaks faster and faster.
Farmer: Same gate. More wind.
-> END

=== OnMusic ===
Zir: The slow one first. Two beats after the knock, press.
-> END

=== Nurse ===
Zir: She says "get" and "set". You are "go".
-> END

=== FirstHitPerfect ===
Farmer_happy: It knows you by now.
-> END

=== FirstMiss ===
Farmer_barely: That's my sleeve in the gate.
Zir: Get, set, press. Three even steps.
-> END

=== FirstMissAfterMissCompletely ===
Zir: Closer! Say it with her: get, set, press.
-> END

=== FirstMissCompletely ===
Farmer: The wind had that one.
Zir: You do the clapping. Listen for "get", "set".
-> END

=== Phase1_1Hit ===
Zir_happy: There it is!
-> END

=== Phase1_2Hit ===
Farmer: There goes my hat.
-> END

=== Phase1_3Hit ===
Farmer: There goes the washing.
-> END

=== Phase1_4Hit ===
Farmer_barely: There goes the hen.
-> END

=== Phase1_5Hit ===
Zir: One more!
-> END

=== Interlude1 ===
Zir: Now it changes. "Get, set" is the new speed.
Farmer: That was only the breeze.
-> END

=== Interlude2 ===
Farmer: That hinge has had a day.
Zir_happy: You kept up! He's still on part one.
-> END

=== Interlude2NoMisses ===
Farmer_happy: Not one bang out of place.
Zir_happy: Off you go! He's still on part one.
-> END
