/*
 * Reads descriptions of custom characters and checks the faults that are named, the values that
 * are filled in and the pictures that are cut from the sheet. Read does the loading for most
 * tests: Setup parses the text, then CheckSize compares it with the size of the texture, and both
 * leave their findings in jsonErrors. The last test reads the clips that come with the game and
 * looks for a timing that would hide a picture.
 */
using System.Numerics;
using Xunit;

namespace Zomvara.Game.Tests.Characters;

public class CharacterFileTests
{
    /// <summary>
    /// Takes the place of NEUTRAL in the texts below, as a clip without faults, so that only the
    /// fault under test is found.
    /// </summary>
    private const string Neutral = """{ "name": "neutral", "frames": [0], "fps": 1, "loop": "yes" }""";

    private static CustomAnimationData Read(string text, int width = 64, int height = 32)
    {
        var data = new CustomAnimationData();
        data.Setup(text, new Texture2D(width, height), null, null, null);
        data.CheckSize(width, height);
        return data;
    }

    /// <summary>
    /// Each text has one fault, and the list must hold that one alone. A name written "Neutral"
    /// does not count as the needed clip, although clips are later found in any case.
    /// </summary>
    [Theory]
    [InlineData("no json", JsonError.FailedDeserializing)]
    [InlineData("[1]", JsonError.FailedDeserializing)]
    [InlineData("""{ "size": [32, 32.0], "clips": [NEUTRAL] }""", JsonError.FailedDeserializing)]
    [InlineData("""{ "size": [32, 32], "clips": 3 }""", JsonError.FailedDeserializing)]
    [InlineData("""{ "clips": [NEUTRAL] }""", JsonError.NoSizeKey)]
    [InlineData("""{ "size": [32], "clips": [NEUTRAL] }""", JsonError.WrongSizeLength)]
    [InlineData("""{ "size": [32, 32] }""", JsonError.NoClipsKey)]
    [InlineData(
        """{ "size": [32, 32], "clips": [{ "name": "Neutral", "frames": [0], "fps": 1, "loop": "yes" }] }""",
        JsonError.NoNeutralAnim
    )]
    [InlineData(
        """{ "size": [32, 32], "clips": [NEUTRAL, { "name": "happy", "frames": [], "fps": 1, "loop": "no" }] }""",
        JsonError.NoFramesKey
    )]
    [InlineData("""{ "size": [65, 32], "clips": [NEUTRAL] }""", JsonError.WrongSizeX)]
    [InlineData("""{ "size": [32, -1], "clips": [NEUTRAL] }""", JsonError.WrongSizeY)]
    public void Faults_of_a_description_are_named(string text, JsonError expected) =>
        Assert.Equal([expected], Read(text.Replace("NEUTRAL", Neutral)).jsonErrors);

    [Fact]
    public void Clips_take_what_they_lack_from_the_top()
    {
        // The sheet is 64 by 32, so a height of 0 becomes the whole 32. Both clips named happy
        // differ only in case, and the first one stays.
        var data = Read(
            """
            { "size": [16, 0], "pivotOffset": [1, 2], "rowPreviewOffset": [4, 2], "clips": [
              { "name": "neutral", "frames": [0, 5, 3], "fps": 0, "loop": "onBeat", "loopStart": -1, "events": { "1": "playClip: happy", "x": "no", "2": 3 } },
              { "name": "Happy", "frames": [1], "fps": 12.5, "loop": "sometimes", "pivotOffset": [0, -1], "portraitSize": [0, 40], "loopStart": 10 },
              { "name": "happy", "frames": [2], "fps": 1, "loop": "no" }] }
            """
        );
        Assert.Empty(data.jsonErrors);
        Assert.Equal((16, 32), (data.spriteSize.x, data.spriteSize.y));
        Assert.Equal(
            (3, 1f, new Vector2(4, 2), true),
            (data.rowPreviewFrame, data.rowPreviewScale, data.rowPreviewOffset, data.hasPortraitData)
        );
        // The keys of the clips ignore case.
        var (neutral, happy) = (data.clips["NEUTRAL"], data.clips["happy"]);
        // A loopStart of -1 means the last of the three frames, index 2. The pivot comes from the
        // top, as the clip has none.
        Assert.Equal(
            (AnimationType.LoopOnBeat, 2, new Vector2(1, 2), 16f),
            (neutral.type, neutral.loopStart, neutral.pivotOffset, neutral.reflectionOffset)
        );
        // The other two events are dropped: "x" is no frame number and 3 is no text.
        Assert.Equal([KeyValuePair.Create(1, "playClip: happy")], neutral.frameEvents!);
        // An unknown loop plays once, and a loopStart of 10 goes back to 0 in a clip of one frame.
        // Its own pivot wins over the one at the top.
        Assert.Equal(
            ("Happy", AnimationType.Once, 0, new Vector2(0, -1), 25, 30),
            (happy.name, happy.type, happy.loopStart, happy.pivotOffset, happy.portraitSize.x, happy.portraitSize.y)
        );
        // Frame 1 begins 16 of 64 pixels from the left and is 16 wide.
        Assert.Equal(new Rect(0.25f, 0, 0.25f, 1), data.GetUVsForSheetFrame(1));
    }

    [Fact]
    public void A_level_takes_a_character_whose_only_row_was_cut_below()
    {
        var loaded = new Dictionary<string, CustomAnimationData>();
        // The sheet is only 20 high though a frame asks for 32. That is taken without an error,
        // and the picture is as high as what is there.
        var text = $$"""{ "size": [32, 32], "clips": [{{Neutral}}] }""";
        Assert.Empty(LevelBase.LoadCustomCharacter(loaded, "Milo", text, new Texture2D(64, 20), null, null, null));
        var milo = loaded["Milo"];
        Assert.Equal(20, milo.PicturesOf(milo.clips["neutral"])[0]!.height);
    }

    [Fact]
    public void A_sheet_that_was_cut_below_shows_what_is_left_of_its_last_row()
    {
        var data = Read(
            """{ "size": [32, 32], "clips": [{ "name": "neutral", "frames": [0, 2, 4], "fps": 1, "loop": "yes" }] }""",
            height: 63
        );
        var pictures = data.PicturesOf(data.clips["neutral"]);
        // Two frames fit in a row of 64. Frame 2 opens the second row, of which 63 - 32 = 31
        // pixels are left, and frame 4 would need a third row, so it has no picture.
        Assert.Equal([32, 31, null], pictures.Select(static p => (int?)p?.height));
        // The anchor must not follow the smaller height, or the character would jump when the cut
        // picture shows.
        Assert.Equal(pictures[0]!.anchor, pictures[1]!.anchor);
    }

    /// <summary>A clip that keeps time begins anew at a beat on which its last picture shows. If that picture came with a beat, it would be left out.</summary>
    [Fact]
    public void Built_in_clips_that_keep_time_show_their_last_picture()
    {
        // Five frames at fps 4 would be listed, since 4 % 4 is 0 and the last picture comes with a
        // beat. Four frames would not, since 3 % 4 is 3. The large blank texture lets the sizes
        // pass without loading the real sheets.
        var cut =
            from folder in (string[])["Characters", "InternalLevels"]
            from file in Directory.EnumerateFiles(Path.Combine(BuiltContent.Folder, folder), "*.json", SearchOption.AllDirectories)
            from clip in Read(File.ReadAllText(file), 4096, 4096).clips.Values
            where clip is { type: AnimationType.LoopOnBeat, frames.Length: > 1, fps: > 0 } && (clip.frames.Length - 1) % clip.fps == 0
            select $"{Path.GetFileName(file)}: {clip.name}";
        Assert.Empty(cut);
    }
}
