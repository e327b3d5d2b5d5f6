/*
 * Checks the small helpers for file names, packages, numbers, colours, tables of text and dates,
 * mostly by comparing one call with a result worked out by hand. The cases sit at the edges, where
 * rounding, sign or encoding decides. Files go into a temporary folder that belongs to one test,
 * because xUnit makes a new instance of the class for each. Only the test of flashes starts a
 * game.
 */
using System.Numerics;
using Xunit;

namespace Zomvara.Game.Tests.Core;

public sealed class UtilityTests : IDisposable
{
    private readonly TestFolder folder = new();

    public void Dispose() => folder.Dispose();

    /// <summary>
    /// The é is dropped, while 熱 and 拍 become one underscore each. A dot inside the name turns into
    /// an underscore, but the one before the extension stays.
    /// </summary>
    [Theory]
    [InlineData("Song (Remix)-2.zvlevel", "Song (Remix)-2.zvlevel")]
    [InlineData("level_1.zvlevel", "level_1.zvlevel")]
    [InlineData("Café Night.zvlevel", "Caf Night.zvlevel")]
    [InlineData("Café.Night.zvlevel", "Caf_Night.zvlevel")]
    [InlineData("熱拍.zvlevel", "__.zvlevel")]
    [InlineData("café", "caf")]
    public void FileNamesAreMadeSafe(string name, string safe) => Assert.Equal(safe, ZVUtils.SanitizeFileName(name));

    [Fact]
    public void FreeNamesAreFound()
    {
        // The plain name and the one with 0 are taken, so the search has to go on to 1. The folder
        // itself exists too, which gives its name a 0.
        folder.Write("backup.zvlevel", "");
        folder.Write("backup0.zvlevel", "");
        Assert.Equal("backup1.zvlevel", Path.GetFileName(ZVUtils.GetAvailableFilename(Path.Combine(folder.Path, "backup"), ".zvlevel")));
        Assert.Equal(folder.Path + "0", ZVUtils.GetAvailableDirectoryName(folder.Path));
        Assert.Equal("900150983cd24fb0d6963f7d28e17f72", ZVUtils.GetHash("a", "b", "c"));
    }

    /// <summary>Quotes, commas, blanks and other special characters in a path are encoded.</summary>
    [Fact]
    public void APathBecomesOneAddress() =>
        Assert.Equal("file:///home/a%20%22b%22/c%2Cd%25%23.zvlevel", ZVUtils.FileAddress("/home/a \"b\"/c,d%#.zvlevel"));

    [Fact]
    public void APackageNeverLeavesItsFolder()
    {
        // Unpacked into "in", this entry would land one level higher, in the test's own folder.
        var archive = Path.Combine(folder.Path, "bad.zvzip");
        using (var zip = System.IO.Compression.ZipFile.Open(archive, System.IO.Compression.ZipArchiveMode.Create))
        using (var entry = zip.CreateEntry("../outside.txt").Open())
            entry.WriteByte(1);
        Assert.Throws<RefusedFileException>(() => ZipUtils.Unzip(archive, Path.Combine(folder.Path, "in")));
        Assert.DoesNotContain("outside.txt", folder.Files);

        folder.Write("a.txt", "one");
        // The folder "new" does not exist yet, so Zip has to make it. The entry holds only the
        // file's name, as it comes out directly in "in".
        ZipUtils.Zip(Path.Combine(folder.Path, "new", "good.zvzip"), [Path.Combine(folder.Path, "a.txt")]);
        ZipUtils.Unzip(Path.Combine(folder.Path, "new", "good.zvzip"), Path.Combine(folder.Path, "in"));
        Assert.Equal("one", File.ReadAllText(Path.Combine(folder.Path, "in", "a.txt")));
    }

    [Fact]
    public void NumbersKeepTheirEdges()
    {
        // An excess of 0.0004 is forgiven and stays at 1.0, while 1.1 goes up to 1.5. Up also
        // holds below zero: -0.7 becomes -0.5.
        Assert.Equal(
            (1.0, 1.5, -0.5),
            (ZVUtils.CeilToNearestMultiple(1.0004, 0.5), ZVUtils.CeilToNearestMultiple(1.1, 0.5), ZVUtils.CeilToNearestMultiple(-0.7, 0.5))
        );
        // Halves go to the even neighbour: 2.5 to 2 and -1.5 to -2.
        Assert.Equal((2, -2), new Vector2(2.5f, -1.5f).RoundToInt());
        Assert.Equal(new Vector2(1, 3), ZVUtils.RepeatVector(new(5, -1), new(4, 4)));
        Assert.Equal((2, 2), (RXMath.Wrap(-3, 5), RXMath.Wrap(7, 5)));
        Assert.Equal((20f, -20f), (RXMath.GetDegreeDelta(350, 10), RXMath.GetDegreeDelta(10, 350)));
        // PingPong goes there and back within one length, so 0.25 and 0.75 both give 0.5.
        // FlooredDivision gives the remainder, which takes the sign of the divisor: -1 by 4 leaves
        // 3.
        Assert.Equal((0.5f, 0.5f, 3f), (RXMath.PingPong(0.25f, 1), RXMath.PingPong(0.75f, 1), RXMath.FlooredDivision(-1, 4)));
        // Channels are clamped to 0 and 1 and then cut, not rounded: 0.5 is 127.5 of 255 and gives
        // 7F. Alpha is left out.
        Assert.Equal("#FF7F00", RXUtils.ToHex(new Color(1.2f, 0.5f, -0.1f, 0.3f)));
        Assert.Equal(128 / 255f, RXUtils.HexToColor("FF000080").a);
        Assert.Equal("{ 1, 2, 1 }", new[] { 1, 2, 1 }.ToArrayString());
        // The limit counts UTF-8 bytes, dots included. Of 10 bytes 7 are left for text, which
        // holds two signs of 3 bytes each.
        Assert.Equal(("abcde...", "熱熱..."), ("abcdefghij".TruncateAnyEncoding(8), "熱熱熱熱".TruncateAnyEncoding(10)));
        // Matches do not overlap, so the one at 1 is skipped.
        Assert.Equal([0, 2], "aaaa".AllIndexesOf("aa"));
    }

    [Fact]
    public void TheSettingsTemperFlashes()
    {
        using var game = folder.Play();
        // Brightness 0 still leaves a tenth of the colour, and a quarter of the alpha unless
        // fadeAlpha is off.
        Assert.Equal(new Color(0.1f, 0.1f, 0.1f, 0.25f), Color.white.WithBrightness(0));
        Assert.Equal(new Color(0.1f, 0.1f, 0.1f, 1), Color.white.WithBrightness(0, fadeAlpha: false));
        Assert.Equal(Color.red, Color.red.WithBrightness(1));
        var light = Color.red.WithLightnessBoost(0.5f);
        Assert.True(light.r > 0.99f && light.g > 0.4f && light.b > 0.3f, light.ToString());
        Assert.Equal(Color.red.ToHex(), Color.red.WithLightnessBoost(0).ToHex());
    }

    [Fact]
    public void TablesOfTextKeepTheirCells()
    {
        var grid = new CSVReader("a,,c\r\n\"one, \"\"two\"\"\",x").grid;
        // The column comes first, then the row. An empty cell is an empty text, but a cell that
        // its row does not have is null, as in the shorter second row.
        Assert.Equal(("a", "", "c"), (grid[0, 0], grid[1, 0], grid[2, 0]));
        Assert.Equal(("one, \"two\"", "x", null), (grid[0, 1], grid[1, 1], grid[2, 1]));
    }

    /// <summary>
    /// The last day moves with the year, 2 November in 2023 and 6 November in 2024, so a fixed
    /// range of dates cannot pass.
    /// </summary>
    [Theory]
    [InlineData(2023, 10, 23, false)]
    [InlineData(2023, 11, 2, true)]
    [InlineData(2023, 11, 3, false)]
    [InlineData(2024, 11, 6, true)]
    [InlineData(2024, 11, 7, false)]
    public void HalloweenHasItsWeek(int year, int month, int day, bool isIt) =>
        Assert.Equal(isIt, ZVBase.IsHalloweenWeek(new DateTime(year, month, day)));
}
