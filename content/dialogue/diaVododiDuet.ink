// Who presses which bed. The song doesn't wait: a bar takes 2.9 s.

VAR type = "Passive"

=== his ===
Girl_happy: My face is on his bed! That one I press!
-> END

=== hers ===
Boy: Hers is mine.
-> END
