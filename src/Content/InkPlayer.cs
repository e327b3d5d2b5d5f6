using System.Globalization;
using System.Text;
using Zomvara.Ink;

namespace Zomvara.Content;

/// <summary>
/// Plays a story in the terminal, for writers: "Zomvara.Content ink FILE", with a source or a compiled story. Choices are numbers on
/// standard
/// input, messages about the source go to standard error.
/// </summary>
public static class InkPlayer
{
    public static int Run(string file)
    {
        using var output = new StreamWriter(Console.OpenStandardOutput(), new UTF8Encoding(false)) { NewLine = "\n" };
        if (Load(file) is not { } story)
            return 1;
        new Player(story, output).Play();
        return 0;
    }

    private static Story? Load(string file)
    {
        var folder = Path.GetDirectoryName(Path.GetFullPath(file))!;
        try
        {
            var text = File.ReadAllText(file);
            return Path.GetExtension(file).Equals(".json", StringComparison.OrdinalIgnoreCase)
                ? Story.FromJson(text, Report)
                : Compiler.Compile(text, Report, Path.GetFileName(file), name => ReadInclude(folder, name));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Console.Error.WriteLine(e.Message);
            return null;
        }
    }

    private static string? ReadInclude(string folder, string name)
    {
        var path = Path.Combine(folder, name);
        return File.Exists(path) ? File.ReadAllText(path) : null;
    }

    private static void Report(InkMessage message) => Console.Error.WriteLine($"{message.Severity}: {message}");

    private sealed class Player
    {
        private readonly Story story;
        private readonly TextWriter output;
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
                errors.Clear();
            }
        }

        private void WriteChoices()
        {
            Write("\n");
            for (var i = 0; i < story.CurrentChoices.Count; i++)
                Write($"{i + 1}: {story.CurrentChoices[i].Text}\n");
            Write("?> ");
            output.Flush();
        }

        /// <summary>Returns false at the input's end. What is no number of a choice is asked for again.</summary>
        private bool Choose()
        {
            while (Console.ReadLine() is { } line)
                if (int.TryParse(line, CultureInfo.InvariantCulture, out var number) && number > 0 && number <= story.CurrentChoices.Count)
                {
                    story.Choose(number - 1);
                    return true;
                }
            return false;
        }

        private void Write(string text)
        {
            output.Write(text);
            if (text.Length > 0)
                isAtLineStart = text[^1] == '\n';
        }
    }
}
