/*
 * Measures the Ink compiler and the story runtime on generated stories, and checks that damaged
 * ones end in a message instead of an exception. Run times compiling, reading from JSON and
 * playing, and all its large stories come from MakeStory. RunDamage changes bytes of a story's
 * source or of its JSON, and PlayDamaged plays what can still be read. Compile is for stories that
 * must be right, so it throws on errors, while PlayDamaged counts the messages itself.
 */
using System.Text;
using Zomvara.Ink;

namespace Zomvara.Bench;

/// <summary>Dialogue: compiling on the beat, loading, a line, and what damaged stories do.</summary>
public static class InkStories
{
    private const int Functions = 55;
    /// <summary>
    /// Both the size of the large story and the limit for one pass of PlayLines.
    /// </summary>
    private const int Lines = 2_000;
    private const int DamagedStories = 10_000;
    private const double AllowedMillisecondsEach = 1_000;

    public static void Run()
    {
        var externals = string.Concat(Enumerable.Range(0, Functions).Select(i => $"EXTERNAL function{i}(a, b)\n"));
        var inline = externals + "Nurse: Hello, {true:<b>you</b>|nobody}!\n~ function3(1, \"x\")\nPatient: Ouch. {function4(2, 3)}\n";
        // This must stay the first compilation in Run. Its single round is meant to include what
        // only a first use costs, and any call before it would hide that.
        Figure.AtMost("Ink: three lines, the very first time", Measure.Best(() => Compile(inline), 1), 100, "ms");
        var lines = MakeStory(Lines);
        var json = Compile(lines).ToJson();
        Figure.AtMost("Ink: three lines and 55 functions, compiled", Measure.Best(() => Compile(inline), 50), 5, "ms");
        Figure.AtMost("Ink: 2,000 lines, compiled", Measure.Best(() => Compile(lines)), 200, "ms");
        Figure.AtMost("Ink: 2,000 lines, read from JSON", Measure.Best(() => Story.FromJson(json)), 20, "ms");
        RunLines(json);
        // The knot k jumps to itself and gives neither text nor a choice, so Continue returns only
        // if the runtime stops the circle by itself.
        const string Circles = "-> k\n== k\n~ temp x = 1 + 2\n-> k";
        Figure.AtMost("Ink: a story in circles ends", Measure.Best(() => Compiler.Compile(Circles, _ => { })!.Continue()), 50, "ms");
    }

    /// <summary>Sources and compiled stories with random damage, each played to its end.</summary>
    public static void RunDamage()
    {
        var source = Encoding.UTF8.GetBytes(MakeStory(60));
        var json = Encoding.UTF8.GetBytes(Compile(MakeStory(60)).ToJson());
        // The fixed seed gives the same random numbers in each run, so that a failure can be
        // repeated.
        var random = new Random(67);
        int failures = 0,
            refused = 0;
        double slowest = 0;
        for (var i = 0; i < DamagedStories; i++)
        {
            // Even numbers damage the source and odd ones the JSON, which makes 5,000 of each.
            var isSource = i % 2 == 0;
            var text = Encoding.UTF8.GetString(LevelDamage.Damage(isSource ? source : json, random));
            // One round only, because the closure also counts: a second round would count the same
            // story twice.
            var milliseconds = Measure.Best(
                () =>
                {
                    try
                    {
                        // False means refused with a message, which is a good end. A refusal
                        // without one throws, and counts as a failure below.
                        if (!PlayDamaged(text, isSource))
                            refused++;
                    }
                    catch (Exception e)
                    {
                        // Only the first exception is printed in full. The others are just
                        // counted.
                        if (failures++ == 0)
                            Console.WriteLine($"    {e}");
                    }
                },
                1
            );
            slowest = Math.Max(slowest, milliseconds);
        }
        Figure.AtMost($"Damaged stories that end in an exception, of {DamagedStories}", failures, 0, "");
        Figure.AtMost("Damaged stories: the slowest", slowest, AllowedMillisecondsEach, "ms");
        Console.WriteLine($"    ({refused} refused with a message)");
    }

    private static void RunLines(string json)
    {
        var story = Story.FromJson(json)!;
        Measure.WarmUp(() => PlayLines(story));
        // The lines of one pass are counted once here, and the time and memory of later passes are
        // divided by this number.
        var count = PlayLines(story);
        Figure.AtMost("Ink: a line", Measure.Best(() => PlayLines(story)) / count, 0.1, "ms");
        Console.WriteLine($"    ({Measure.Bytes(() => PlayLines(story)) / count} bytes a line, its text included)");
    }

    private static int PlayLines(Story story)
    {
        var count = 0;
        // Going back to the first knot lets one story object be played many times, so that loading
        // is not part of the measurement.
        for (story.MoveTo("start"); story.CanContinue && count < Lines; count++)
            story.Continue();
        return count;
    }

    private static Story Compile(string source) =>
        Compiler.Compile(source, message => Console.WriteLine("    " + message))
        ?? throw new InvalidOperationException("The story has errors.");

    private static bool PlayDamaged(string text, bool isSource)
    {
        const int MaxLines = 200;
        var messages = 0;
        var story = isSource ? Compiler.Compile(text, _ => messages++) : Story.FromJson(text, _ => messages++);
        if (story is null)
            return messages > 0 ? false : throw new InvalidOperationException("It was refused without a message.");
        // Each step takes a line or a choice, and 200 steps end a story that damage has turned
        // into a circle. The step number picks the choice: step 7 of 3 choices takes index 1.
        for (var i = 0; i < MaxLines; i++)
            if (story.CanContinue)
                story.Continue();
            else if (story.CurrentChoices.Count > 0)
                story.Choose(i % story.CurrentChoices.Count);
            else
                break;
        return true;
    }

    /// <summary>Talk with values, conditions, alternatives, choices, tunnels and lists, one knot for every twenty lines.</summary>
    private static string MakeStory(int lines)
    {
        var text = new StringBuilder("VAR mood = 1\nVAR name = \"Ada\"\nLIST things = (cup), pen, coat\n-> start\n== start\n-> part0\n");
        // One knot for each started twenty lines: 60 lines give part0 to part2, and the last one
        // leads to finish. The choice Leave stays hidden because mood starts at 1 and only grows,
        // so the choice without text is followed and PlayLines never has to choose.
        for (var i = 0; i * 20 < lines; i++)
            text.Append(
                $$"""
                == part{{i}}
                Nurse: Good morning, {name}. It is visit {part{{i}}}. # calm
                Patient: {Hello|Hello again|You, again}. {mood > 1:I feel well|My head hurts}.
                ~ mood = mood + 1
                ~ temp rest = mood mod 3
                {
                - rest == 0:
                    Nurse: Sit down<>
                    , please.
                - rest == 1: Nurse: Stand up.
                - else:
                    ~ things += pen
                    Nurse: You have {things}.
                }
                -> breathe(rest) ->
                * {mood < 0} [Leave] -> DONE
                * -> 
                - Nurse: "In, and out." That was {twice(rest)}.
                -> {{((i + 1) * 20 < lines ? $"part{i + 1}" : "finish")}}

                """
            );
        // The parts visit breathe as a tunnel, and its ->-> brings the story back to the part that
        // called it.
        return text.Append("== breathe(times)\nIn {times} times.\n->->\n== function twice(x)\n~ return x * 2\n== finish\nBye.\n-> END\n")
            .ToString();
    }
}
