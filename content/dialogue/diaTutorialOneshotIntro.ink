// Oneshots: a cue, and two beats later the press.

EXTERNAL setDialogueType(kind)

VAR type = "Passive"

=== NoMusic ===
~ setDialogueType("Active")
Zir: Upstairs they have no sevens. They knock.
Farmer: Like a gate. Swings, then bangs.
-> END

=== OnMusic ===
Zir: One knock. Two beats later, press.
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
Zir: Now four in a row. She only calls the first.
Farmer: Mind the wind.
-> END

=== Interlude2 ===
Farmer_happy: Good enough for goats.
Zir_happy: And for Zadi! Up you go.
-> END

=== Interlude2NoMisses ===
Farmer_happy: I could use you at home.
Zir_happy: After lunch. Up you go!
-> END
