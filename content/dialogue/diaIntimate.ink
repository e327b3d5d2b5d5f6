// Both ends of a tin telephone. The song doesn't wait, so each knot names the time that it has.

EXTERNAL hidePanel(seconds)

VAR type = "Passive"

// Bars 1 and 2, from the second beat: 10 s.
=== Intro ===
Boy_barely: Hel-
Zir: Go on. There's only "lo" left.
Boy: She went by.
-> END

// From the seventh beat of bar 14 to the end of bar 15: 6.7 s.
=== Interruption1 ===
Girl_happy: [shout]LONGER STRING!
Vuzuz: I'll take the other end.
-> END

=== Interruption1_TwoPlayer ===
Girl_happy: [shout]LONGER STRING!
Zir_prehit: Somebody take the other end!
-> END

=== IntroHard ===
Girl: Hello. No. HELLO. No.
Zir: Six hours. She's up to "How are".
Girl_prehit: I have a plan for "you".
-> END

=== InterruptionHard1 ===
Boy_barely: Hello.
Girl_missed: [shout]HE WENT FIRST!
-> END

// After a failure the song goes on for half a minute, over the empty town.
=== NotHeard ===
Boy_missed: Hel-
~ hidePanel(4)
Girl: [shout]WHAT?
~ hidePanel(4)
Boy_missed: -lo.
-> END
