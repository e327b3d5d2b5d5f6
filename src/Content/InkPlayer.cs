using System.Globalization;
using System.Text;
using Zomvara.Ink;

namespace Zomvara.Content;

/// <summary>
/// Plays a story in the terminal, for writers, from its source or compiled. Choices are numbers on standard input. What the compiler says
/// and what the game would be asked to do goes to standard error.
/// </summary>
public static class InkPlayer
{
    /// <summary>
    /// Returns 1 if the story can't be loaded or the knot doesn't exist, otherwise 0, also when the
    /// story itself reports errors.
    /// </summary>
    public static int Run(string file, string? knot)
    {
        // UTF-8 without a byte order mark and with the same line ends on every system. Flushing
        // each write makes the prompt, which has no line end, show before the input is read.
        using var output = new StreamWriter(Console.OpenStandardOutput(), new UTF8Encoding(false)) { NewLine = "\n", AutoFlush = true };
        if (Load(file) is not { } story)
            return 1;
        // The names are copied first, so that the loop doesn't depend on a list that binding could
        // change.
        foreach (var name in story.MissingFunctions.ToArray())
            StandIn(story, name);
        if (knot is not null && !story.MoveTo(knot))
        {
            Console.Error.WriteLine($"There is no knot '{knot}'.");
            return 1;
        }
        new Player(story, output).Play();
        return 0;
    }

    /// <summary>Says what the game would be asked to do.</summary>
    private static void StandIn(Story story, string name) =>
        story.BindGeneralFunction(
            name,
            arguments =>
            {
                Console.Error.WriteLine($"    ({name}: {string.Join(", ", arguments)})");
                return "";
            },
            isSafeToLookAhead: false
        );

    private static Story? Load(string file)
    {
        // The full path is needed because a bare file name has no folder of its own.
        var folder = Path.GetDirectoryName(Path.GetFullPath(file))!;
        try
        {
            var text = File.ReadAllText(file);
            // Only .json, in any case, is taken as compiled; every other extension is read as
            // source.
            return Path.GetExtension(file).Equals(".json", StringComparison.OrdinalIgnoreCase)
                ? Story.FromJson(text, Report)
                : Compiler.Compile(text, Report, Path.GetFileName(file), name => ReadInclude(folder, name));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // Files that can't be read end in a message and null, which makes Run return 1. Other
            // exceptions pass through.
            Console.Error.WriteLine(e.Message);
            return null;
        }
    }

    private static string? ReadInclude(string folder, string name)
    {
        // Names are looked up from the folder of the main file, also for an include within an
        // include. Null tells the compiler that there is no such file.
        var path = Path.Combine(folder, name);
        return File.Exists(path) ? File.ReadAllText(path) : null;
    }

    private static void Report(InkMessage message) => Console.Error.WriteLine($"{message.Severity}: {message}");

    private sealed class Player
    {
        private readonly Story story;
        private readonly TextWriter output;
        /// <summary>
        /// Errors wait here while the story continues, so that they come after the line that caused
        /// them and not before it.
        /// </summary>
        private readonly List<string> errors = [];
        private bool isAtLineStart = true;

        public Player(Story story, TextWriter output)
        {
            this.story = story;
            this.output = output;
            story.OnMessage = Note;
        }

        public void Play()
        {
            do
            {
                WriteLines();
                if (story.CurrentChoices.Count == 0)
                    break;
                WriteChoices();
            } while (Choose());
            // Ends the last line if it is still open, as after the prompt when the input ends.
            if (!isAtLineStart)
                output.Write('\n');
        }

        private void Note(InkMessage message)
        {
            if (message.Severity == InkSeverity.Error)
                errors.Add(message.Text);
            else
                Report(message);
        }

        private void WriteLines()
        {
            while (story.CanContinue)
            {
                Write(story.Continue());
                if (story.CurrentTags.Count > 0)
                    Write($"# tags: {string.Join(", ", story.CurrentTags)}\n");
                foreach (var error in errors)
                    Write(error + "\n");
                // Without this, old errors would be written again after each later line.
                errors.Clear();
            }
        }

        private void WriteChoices()
        {
            Write("\n");
            for (var i = 0; i < story.CurrentChoices.Count; i++)
                Write($"{i + 1}: {story.CurrentChoices[i].Text}\n");
            Write("?> ");
        }

        /// <summary>Returns false at the input's end. What is no number of a choice is asked for again.</summary>
        private bool Choose()
        {
            // After a wrong answer, such as 0, a word or a number above the last choice, the next
            // line is read without a new prompt.
            while (Console.ReadLine() is { } line)
                if (int.TryParse(line, CultureInfo.InvariantCulture, out var number) && number > 0 && number <= story.CurrentChoices.Count)
                {
                    // Shown from 1, but counted from 0 by the story.
                    story.Choose(number - 1);
                    return true;
                }
            return false;
        }

        private void Write(string text)
        {
            output.Write(text);
            // Empty text leaves the cursor where it was, and has no last character to look at.
            if (text.Length > 0)
                isAtLineStart = text[^1] == '\n';
        }
    }
}
