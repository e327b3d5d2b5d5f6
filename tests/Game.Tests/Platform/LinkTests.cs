/*
 * Starts a headless game with a chosen command line and asks UrlProtocolHandler and
 * ExtensionAssociation what they found in it, so the order of the arguments decides the result.
 * Two tests need no game, since they pass their input straight to the method.
 */
using Xunit;

namespace Zomvara.Game.Tests;

/// <summary>How the game learns from its command line what to open, and what Windows is told about it.</summary>
public sealed class LinkTests
{
    /// <summary>
    /// The first string is the expected result, the others are the arguments. A link whose inner
    /// colon got lost, "https//", gets it back, and a link in the middle of an argument gives an
    /// empty string.
    /// </summary>
    [Theory]
    [InlineData("https://store.example/a%20b.zvzip", "--x", "zomvara://https://store.example/a%20b.zvzip", "zomvara://other")]
    [InlineData("https://store.example/a", "zomvara://https//store.example/a")]
    [InlineData("zomvara-plain", "zomvara-plain")]
    [InlineData("", "about zomvara://x")]
    public void The_first_link_counts(string expected, params string[] arguments)
    {
        using var folder = new TestFolder();
        using var game = folder.Play(arguments);
        Assert.Equal(expected, UrlProtocolHandler.GetArgument());
    }

    [Fact]
    public void Beside_a_link_no_option_counts()
    {
        // One value contains "zomvara" without being a link, so all four stay. With a link in
        // front, in whatever case, the link alone remains.
        string[] options = ["--scene", "scnGame", "--set", "switcherCustomLevel=zomvara.zvlevel"];
        Assert.Equal(options, UrlProtocolHandler.WithoutForeignOptions(options));
        Assert.Equal(["Zomvara://x"], UrlProtocolHandler.WithoutForeignOptions(["Zomvara://x", .. options]));
    }

    [Fact]
    public void The_first_level_file_counts()
    {
        using var folder = new TestFolder();
        using var game = folder.Play("--x", "zomvara://https://store.example/c.zvlevel", "/home/Pip/a.zvlevel", "b.zvlevel");
        Assert.Equal("/home/Pip/a.zvlevel", ExtensionAssociation.CheckForFileExtension(".zvlevel"));
        Assert.Null(ExtensionAssociation.CheckForFileExtension(".zvzip"));
    }

    /// <summary>
    /// The known number counts as a number or as text, and 67 is the lowest that passes.
    /// </summary>
    [Theory]
    [InlineData(67, true)]
    [InlineData("68", true)]
    [InlineData(66, false)]
    [InlineData(null, false)]
    public void Level_files_are_registered_again_for_a_newer_editor(object? known, bool isCurrent) =>
        Assert.Equal(isCurrent, ExtensionAssociation.IsCurrent(known));
}
