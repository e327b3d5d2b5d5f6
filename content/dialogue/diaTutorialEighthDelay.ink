// A cue of a beat and a half.

EXTERNAL setDialogueType(kind)

VAR type = "Passive"

=== NoMusic ===
~ setDialogueType("Active")
Farmer: Gate wants oiling.
Zir: It bangs half a beat sooner than you think.
-> END

=== OnMusic ===
Zir: One knock, a beat and a half, press.
-> END

=== Nurse ===
Zir: She says "get" and "set". You are "go".
-> END

=== FirstHitPerfect ===
Farmer_happy: Bang. Just like that.
-> END

=== FirstMiss ===
Farmer_barely: You caught my thumb in it.
Zir: Get, set, press. Three even steps.
-> END

=== FirstMissAfterMissCompletely ===
Zir: Nearly! Say it with her: get, set, press.
-> END

=== FirstMissCompletely ===
Farmer: It swung shut on its own.
Zir: You do the clapping. Listen for "get", "set".
-> END

=== Phase1_1Hit ===
Zir_happy: There it is!
-> END

=== Phase1_2Hit ===
Farmer: And shut.
-> END

=== Phase1_3Hit ===
Farmer: And shut.
-> END

=== Phase1_4Hit ===
Farmer_barely: Who keeps opening it?
-> END

=== Phase1_5Hit ===
Zir: One more!
-> END

=== Interlude1 ===
Farmer: I will bring the oil.
-> END

=== Interlude1Perfect ===
Farmer_happy: Leave it. I like it like that.
-> END
