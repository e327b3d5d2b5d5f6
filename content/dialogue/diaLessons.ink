// The lessons that are charts. Zir says what comes; the Farmer, who lends his bed, says what it's like. The song doesn't wait: a bar takes 5.5 s.

VAR type = "Passive"

=== hold ===
Zir: The seventh goes on for a bit. Press, and stay on it.
Farmer: Milking, that is.
-> END

=== hold_quicker ===
Zir: Quicker, and longer.
-> END

=== birds ===
Zir: The nurse says how many. Press that many times.
Farmer: Three peas, one pod.
-> END

=== fallow ===
Zir: Three presses. If the big one hangs there, the last is hers.
Farmer: Leave a row fallow.
-> END

=== early ===
Farmer: Early spring. Everything's up before it should be.
Zir: After the arrows, press half a beat early.
-> END

=== early_moved ===
Zir: The arrows moved. Your press didn't.
-> END

=== frost ===
Zir: The wave stops. Wait for the crack, then press.
Farmer: It'll come. It's only cold.
-> END

=== frost_twice ===
Zir: Twice a bar now.
-> END

=== bolt ===
Zir: Two knocks, then it bolts: twice as far. Press there.
Farmer: Lettuce does that.
-> END

=== bolt_twice ===
Zir: Two a bar now. It's the warm weather.
-> END
