/*
 * Checks the written content against the game without playing any of it. The tests read the
 * dialogue sources, the built charts and the game's own C# files as text, pick out speakers, knots
 * and calls with the regular expressions below, and look each of them up in the cast or in the
 * stories. Faults are collected in a list and compared with an empty one at the end, so that one
 * run names them together with their places. The last test steps through a single story instead.
 */
using System.Text.RegularExpressions;
using Xunit;
using Zomvara.Content;
using Zomvara.Ink;

namespace Zomvara.Game.Tests.Dialogue;

/// <summary>The written dialogues: everybody who speaks exists, every line fits the panel, and charts name knots that are there.</summary>
public sealed partial class DialogueContentTests : IDisposable
{
    // The text of the panel beside a portrait, in units
    private const float Width = 236;
    private const int MaxLines = 3;
    /// <summary>
    /// Checked apart from the lines, because a text of narrow letters can fit the width and still
    /// be too long.
    /// </summary>
    private const int MostLetters = 60;

    private readonly Headless game = new(GameStart.Options with { resourceFolder = BuiltContent.Folder }, false, AudioMode.NotesOnly, []);

    public void Dispose() => game.Dispose();

    [Fact]
    public void Whoever_speaks_exists_and_every_line_fits_its_panel()
    {
        var faults = new List<string>();
        var source = new Source(BuiltContent.Sources);
        // One table for each language, read from the text files of the dialogue folder.
        DialogueLines[] languages = [.. source.In("dialogue/", ".txt").Select(table => new DialogueLines(source, table))];
        // A real text object does the measuring, so lines break here by the game's own font and
        // wrapping.
        var text = Text.Make(Engine.Canvas.Make("Canvas").transform, "Text", "", TextAnchor.UpperLeft, Color.white);
        text.wrap = true;
        text.rectTransform.SetSize(Width, 100);
        foreach (var file in Directory.GetFiles(Path.Combine(BuiltContent.Sources, "dialogue"), "*.ink", SearchOption.AllDirectories))
        foreach (var (line, number) in File.ReadLines(file).Select(static (line, i) => (line.Trim(), i + 1)))
        {
            // Knots, code and text without a speaker are passed over.
            if (Spoken().Match(line) is not { Success: true } spoken)
                continue;
            var where = $"{Path.GetFileName(file)}({number})";
            var expression = spoken.Groups["expression"].Value is { Length: > 0 } named ? named : GC.NeutralExpression;
            // A name in the wrong case is still accepted. The face is looked up only for a known
            // speaker, as the index would fail otherwise.
            if (!Enum.TryParse<Character>(spoken.Groups["name"].Value, ignoreCase: true, out var speaker))
                faults.Add($"{where}: there is no {spoken.Groups["name"].Value}");
            else if (!scrChar.baseCharacterAnimations[speaker].clips.ContainsKey(expression))
                faults.Add($"{where}: {speaker} has no face {expression}");
            // The written line and its translations. Distinct drops a language that leaves the
            // line as it is.
            foreach (var said in languages.Select(l => l.PutInto(line)).Prepend(line).Distinct())
            {
                // Only visible letters count: markup is removed, and a part in braces, which the
                // story fills in later, is measured as the five letters of "Space".
                text.text = new LineMarkup(Braces().Replace(Spoken().Match(said).Groups["text"].Value, "Space")).colorlessText;
                if (text.lineCount > MaxLines || text.text.Length > MostLetters)
                    faults.Add($"{where}: too long for the panel: {said}");
            }
        }
        Assert.Empty(faults);
    }

    [Fact]
    public void Charts_name_knots_that_exist()
    {
        var faults = new List<string>();
        foreach (var chart in Directory.GetFiles(BuiltContent.Folder, "*.zvlevel", SearchOption.AllDirectories))
        foreach (Match match in Reference().Matches(File.ReadAllText(chart)))
        {
            var items = match.Groups[1].Value.Split(',', StringSplitOptions.TrimEntries);
            // The story stands in the chart itself, so there is no file to look in.
            if (items[0] == "this")
                continue;
            // A single item is a knot of diaCutscenes: [[ink:part1]] is looked up there, while
            // [[ink:diaIntro,part1]] names its own file.
            var (file, knot) = items.Length > 1 ? (items[0], items[1]) : ("diaCutscenes", items[0]);
            var json = Path.Combine(BuiltContent.Folder, DialogueFiles.DialoguesBasePath, file + "_English.json");
            // A story that cannot be read gives null here and counts as a missing knot too.
            if (!File.Exists(json) || Story.FromJson(File.ReadAllText(json))?.HasPath(knot) != true)
                faults.Add($"{Path.GetFileName(chart)}: {file} has no knot {knot}");
        }
        Assert.Empty(faults);
    }

    [Fact]
    public void The_game_names_knots_that_exist()
    {
        var dialogues = Path.Combine(BuiltContent.Sources, "dialogue");
        var code = Path.Combine(BuiltContent.Sources, "..", "src", "Game");
        // Knots grouped by story. A story can be spread over several files, whose knots then come
        // together under one name.
        var knots = Directory
            .GetFiles(dialogues, "*.ink", SearchOption.AllDirectories)
            .SelectMany(file =>
                Knots().Matches(File.ReadAllText(file)).Select(knot => (Story: StoryOf(dialogues, file), Knot: knot.Groups[1].Value))
            )
            .ToLookup(static k => k.Story, static k => k.Knot);
        var faults = new List<string>();
        foreach (var folder in (string[])["Story", "Menus", "Editor"])
        foreach (var file in Directory.GetFiles(Path.Combine(code, folder), "*.cs", SearchOption.AllDirectories))
        {
            var text = File.ReadAllText(file);
            // The stories that the file names; if it names none, another file has loaded the story.
            var named = StoryNames().Matches(text).Select(static name => name.Groups[1].Value).Where(knots.Contains).ToList();
            // Without a named story a knot may be in any of them, which is a weaker check but
            // gives no false alarms.
            var there = (named.Count > 0 ? named.SelectMany(name => knots[name]) : knots.SelectMany(static story => story)).ToHashSet();
            // An argument can hold several names, as in a choice between two, and each has to
            // exist.
            foreach (Match call in Calls().Matches(text))
            foreach (Match name in Literals().Matches(call.Groups["knot"].Value))
            {
                var knot = name.Groups["name"].Value;
                // The rest of the name can be worked out in the game.
                if (!(name.Groups["more"].Success ? there.Any(k => k.StartsWith(knot, StringComparison.Ordinal)) : there.Contains(knot)))
                    faults.Add($"{Path.GetFileName(file)}: there is no knot {knot}");
            }
        }
        Assert.Empty(faults);
    }

    /// <summary>
    /// A file in a subfolder belongs to the story named after the topmost one: diaIntro/part.ink
    /// and diaIntro.ink both give "diaIntro".
    /// </summary>
    private static string StoryOf(string dialogues, string file)
    {
        var parts = Path.GetRelativePath(dialogues, file).Split(Path.DirectorySeparatorChar);
        return parts.Length > 1 ? parts[0] : Path.GetFileNameWithoutExtension(parts[0]);
    }

    /// <summary>
    /// Two or more equals signs open a knot: "=== circle" gives "circle". A single one does not
    /// match.
    /// </summary>
    [GeneratedRegex(@"^={2,}\s*(\w+)", RegexOptions.Multiline)]
    private static partial Regex Knots();

    [GeneratedRegex("\"(dia[A-Z][\\w.]*)\"")]
    private static partial Regex StoryNames();

    /// <summary>
    /// Finds ink.Run, ink.RunAndWait, ink.RunOnBeat and Say, but not Narration.Say. A first
    /// argument that begins with a capital is skipped, and the knot reaches to the next comma,
    /// semicolon or bracket.
    /// </summary>
    [GeneratedRegex(@"\b(?:ink\.Run(?:AndWait|OnBeat)?|(?<!Narration\.)Say)\(\s*(?:[A-Z][\w.]*,\s*)?(?<knot>[^,;)]*)")]
    private static partial Regex Calls();

    /// <summary>
    /// The group "more" is set when a plus follows: "part" + n is then compared only as the
    /// beginning of a knot.
    /// </summary>
    [GeneratedRegex("\"(?<name>[A-Za-z]\\w*)\"(?<more>\\s*\\+)?")]
    private static partial Regex Literals();

    /// <summary>
    /// Bullets, conditions in braces and one tag in brackets may stand in front. The name is
    /// matched lazily, so the first underscore ends it: "Zir_very_happy: Hi" gives Zir, very_happy
    /// and Hi.
    /// </summary>
    [GeneratedRegex(@"^(?:[-*+\s]|\{[^}]*\})*(?:\[\w+\])?(?<name>[A-Z]\w*?)(?:_(?<expression>\w+))?: (?<text>.*)$")]
    private static partial Regex Spoken();

    [GeneratedRegex(@"\{[^}]*\}")]
    private static partial Regex Braces();

    [GeneratedRegex(@"\[\[ink:([^\]]*)\]\]")]
    private static partial Regex Reference();

    [Fact]
    public void The_farmer_knows_what_was_missed_in_the_second_exercise()
    {
        var talk = DialogueFiles.Load("diaTutorial3")!;
        var isPractice = false;
        // The story calls this when the exercise begins, which is where the loop below has to
        // stop. It is bound before the story moves, so that the call is not missed.
        talk.BindExternalFunction<float>("hidePanel", _ => isPractice = true);
        Assert.True(talk.MoveTo("Tutorial1"));
        while (!isPractice && talk.CanContinue)
            talk.Continue();
        // Set only now, between the exercise and the next line, since that line is the one that
        // depends on it.
        talk.Variables.TrySet("missed", true);
        Assert.StartsWith("Farmer_barely", talk.Continue());
    }
}
