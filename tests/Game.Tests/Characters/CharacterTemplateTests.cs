/*
 * Checks that the template generator makes files that load again as a character without faults.
 * The long test calls Generate three times on one folder, and the order matters: first it may not
 * overwrite, then it may, and last it gets a target that cannot be a folder. The local Generate
 * starts the generator as a routine of the running scene and plays frames until it reports back.
 */
using Xunit;

namespace Zomvara.Game.Tests.Characters;

public class CharacterTemplateTests
{
    /// <summary>
    /// The expected columns are the square root of the frames, rounded up, and the rows are what
    /// those need: 7 frames take 3 columns and, as 7 / 3 is more than 2, 3 rows.
    /// </summary>
    [Theory]
    [InlineData(16, 4, 4)]
    [InlineData(12, 4, 3)]
    [InlineData(7, 3, 3)]
    [InlineData(1, 1, 1)]
    public void Frames_lie_as_square_as_they_can(int frames, int columns, int rows) =>
        Assert.Equal((columns, rows), CharacterTemplateGenerator.GetDimensions(frames));

    [Theory]
    [InlineData(Character.Custom, "Mine.json Mine.png")]
    [InlineData(Character.Zir, "Mine.json Mine.ogg Mine.png Mine_freeze.png Mine_glow.png Mine_outline.png")]
    public void What_is_made_is_a_character_and_replaces_nothing_unasked(Character character, string files)
    {
        using var play = new Runtime.Play(LevelTexts.Write(67));
        var folder = Directory.CreateTempSubdirectory("character").FullName;
        File.WriteAllText(Path.Combine(folder, "Mine.json"), "old");
        var generator = new CharacterTemplateGenerator
        {
            character = character,
            name = "Mine",
            frameCount = 3,
        };
        // Nobody has been set to answer the question yet, which must count as a no.
        Assert.False(Generate());
        Assert.Equal("old", File.ReadAllText(Path.Combine(folder, "Mine.json")));

        generator.askToOverwrite = static _ => Task.FromResult(result: true);
        Assert.True(Generate());
        Assert.Equal(files, string.Join(" ", Directory.EnumerateFiles(folder).Select(Path.GetFileName).Order(StringComparer.Ordinal)));
        var data = new CustomAnimationData();
        data.Setup(
            File.ReadAllText(Path.Combine(folder, "Mine.json")),
            PictureFile.Load(Path.Combine(folder, "Mine.png")),
            null,
            null,
            null
        );
        data.CheckSize(data.mainTexture!.width, data.mainTexture.height);
        Assert.Empty(data.jsonErrors);
        // Portraits show the whole frame.
        Assert.All(data.clips.Values, clip => Assert.Equal(data.spriteSize, clip.portraitSize));
        // Dialogues show the name of the files.
        Assert.Equal("", data.name);
        // Columns times rows of the finished sheet. A clip that names a frame beyond them would
        // show nothing.
        var frames = data.mainTexture.width / data.spriteSize.x * (data.mainTexture.height / data.spriteSize.y);
        Assert.All(data.clips.Values.SelectMany(static clip => clip.frames), frame => Assert.InRange(frame, 0, frames - 1));

        string? told = null;
        generator.tell = message => told = message;
        // Mine.png is a file by now, so nothing can be written into a folder of that path.
        Assert.False(Generate(into: "Mine.png"));
        Assert.Equal(ZVString.Get("editor.MakeRow.errorCopying"), told);
        Headless.DeleteFolder(folder);

        bool Generate(string into = "")
        {
            // Stays null until the generator calls back. Running out of frames therefore counts as
            // not saved, like a plain false.
            bool? saved = null;
            scnGame.instance.StartRoutine(generator.Generate(Path.Combine(folder, into), s => saved = s));
            // The voice is encoded on a thread of its own, in real time.
            for (var frame = 0; frame < 10_000 && saved is null; frame++)
            {
                play.Frame();
                Thread.Sleep(1);
            }
            return saved == true;
        }
    }
}
