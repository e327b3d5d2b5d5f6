// One press serves two rows. The chart plays on under both talks, so the pauses leave room to try it: the first talk ends in bar 7, and the
// second one a minute after the start.

EXTERNAL hidePanel(seconds)

VAR type = "Passive"

// The level sets it at the first miss.
VAR missed = false
VAR helped = false

// Until the end of the next bar in which the player presses
VAR pause = 6.6

=== Tutorial0 ===
Zir: Two beds, and you have one button.
~ hidePanel(7)
Farmer: Two cows, one bucket.
Zir: When both arrive together, one press does both.
-> practice -> practice -> practice ->
~ hidePanel(1.5)
DOTHIS
-> END

// Waits for a bar. Whoever missed is told how it goes, once.
=== practice ===
~ hidePanel(pause)
DOTHIS
~ pause = 5.45
{ missed and not helped:
  ~ helped = true
  ~ pause = 2.5
  Zir: They meet on seven. Press once, there.
}
->->

=== Tutorial1 ===
Zir: Now the second one is thirsty twice: on three and on seven.
~ hidePanel(19)
// The player practises meanwhile. Only then is it known how it went.
DOTHIS
{ missed:
  Farmer_barely: One kicked. She does that.
- else:
  Farmer_happy: Nobody kicked.
}
Zir_happy: Off to the museum!
-> END
