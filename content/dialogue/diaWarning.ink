// The keyboard has something to say about how it is pressed.

VAR type = "Passive"

=== Slam ===
Some of you do this. I felt that in my Q.
-> END

=== Tap ===
A tap is enough. The beat hears it just as well.
-> END
