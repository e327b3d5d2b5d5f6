// The lessons that are charts. Zir says what comes; the Farmer, who lends his bed, says what it's like. The song doesn't wait: a bar takes 5.5 s.

VAR type = "Passive"

=== hold ===
Zir: Press on the seventh. Hold. Let go where it ends.
Farmer: Milking, that is.
-> END

=== hold_quicker ===
Zir: Quicker, and longer.
-> END

=== birds ===
Zir: The nurse says how many. Press them back as you heard them.
Farmer: Three peas, one pod.
-> END

=== fallow ===
Zir: Press three times. Big spider? The third is hers.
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
Zir: Three chimes, then it cracks. Press with the crack.
Farmer: It'll come. It's only cold.
-> END

=== frost_twice ===
Zir: Twice a bar now.
-> END

=== bolt ===
Zir: Knock, knock, then it bolts. Press one step later.
Farmer: Lettuce does that.
-> END

=== bolt_twice ===
Zir: Two a bar now. It's the warm weather.
-> END
