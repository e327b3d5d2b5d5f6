// The lessons that are charts. Zir says what comes; the Farmer, who lends his bed, says what it's like. The song doesn't wait: a bar takes 5.5 s.
// What ends in "missed" follows the first miss of a lesson.

VAR type = "Passive"

=== hold ===
Zir: Press on the seventh. Hold. Let go where it ends.
Farmer: Milking, that is.
-> END

=== hold_missed ===
Zir: On at seven. Off when the bar is full.
-> END

=== hold_quicker ===
Zir: Now they run. And hold on twice as long.
-> END

=== birds ===
Zir: The nurse says how many. Press them back as you heard them.
Farmer: Three peas, one pod.
-> END

=== birds_missed ===
Zir: Hear them out first. Then press just like that.
-> END

=== fallow ===
Zir: Press three times. Big spider? The third is hers.
Farmer: Leave a row fallow.
-> END

=== fallow_missed ===
Zir: Each press comes two beats after its knock.
-> END

=== early ===
Farmer: Early spring. Everything's up before it should be.
-> END

=== early_arrows ===
Zir: After the arrows, press half a beat early.
-> END

=== early_missed ===
Zir: Six is early. Seven still comes one beat after it.
-> END

=== early_moved ===
Zir: The arrows moved. Your press didn't.
-> END

=== frost ===
Zir: Three chimes, then it cracks. Press with the crack.
Farmer: It'll come. It's only cold.
-> END

=== frost_missed ===
Zir: Four even steps: chime, chime, chime, press.
-> END

=== frost_twice ===
Zir: Twice a bar now. Put a scarf on.
-> END

=== bolt ===
Zir: Knock, knock, then it bolts. Press one step later.
Farmer: Lettuce does that.
-> END

=== bolt_missed ===
Zir: Four even steps: knock, knock, bolt, press.
-> END

=== bolt_twice ===
Zir: Two a bar now. It's the warm weather.
-> END
