using System.Text.RegularExpressions;
using Xunit;

namespace Zomvara.Game.Tests.Core;

/// <summary>The lower folders are what stories, menus, the editor and the mini-games are built on: they know nothing of them.</summary>
public sealed partial class FolderTests
{
    private static readonly string[] upperFolders = ["Story", "Menus", "Editor", "Minigames", "Spare"];

    /// <summary>The shortcuts of the base classes, the start of the game, and the ways from scene to scene.</summary>
    private static readonly string[] allowed = ["Core/Bases/", "Startup/", "Runtime/Scenes/scnBase.Navigation.cs"];

    /// <summary>The choices of an enum can be called like types that they have nothing to do with.</summary>
    [GeneratedRegex(@"(?<=\benum \w+[^{}]*)\{[^}]*\}")]
    private static partial Regex Enumeration();

    [GeneratedRegex(
        @"^(?:public |internal |static |abstract |sealed |partial |readonly |record )*(?:class|struct|enum|interface|record) (\w+)",
        RegexOptions.Multiline
    )]
    private static partial Regex DeclaredType();

    /// <summary>What stands after a point is a member, whose name can be that of a type elsewhere.</summary>
    [GeneratedRegex("""//.*|"(?:\\.|[^"\\\n])*"|(?<![.\w])(\w+)""")]
    private static partial Regex Word();

    [Fact]
    public void Lower_folders_name_no_type_of_an_upper_one()
    {
        var top = Path.Combine(Path.GetDirectoryName(BuiltContent.Sources)!, "src", "Game");
        var files = Directory
            .EnumerateFiles(top, "*.cs", SearchOption.AllDirectories)
            .Select(file =>
                (name: Path.GetRelativePath(top, file).Replace('\\', '/'), text: Enumeration().Replace(File.ReadAllText(file), ""))
            )
            .Where(static file =>
                !file.name.StartsWith("obj/", StringComparison.Ordinal) && !file.name.StartsWith("bin/", StringComparison.Ordinal)
            )
            .ToArray();
        var upperTypes = Types(files.Where(static file => IsUpper(file.name) && !HasOwnNamespace(file.text))).ToHashSet();
        // An attribute is used without the end of its name, and a control of the editor may have that name too.
        const string AttributeEnd = "Attribute";
        upperTypes.ExceptWith(
            Types(files.Where(static file => !IsUpper(file.name)))
                .Where(static type => type.EndsWith(AttributeEnd, StringComparison.Ordinal))
                .Select(static type => type[..^AttributeEnd.Length])
        );
        Assert.Contains(nameof(scnEditor), upperTypes);
        // Events name the attributes of their properties, and some controls have the same names.
        upperTypes.ExceptWith(
            files
                .SelectMany(static file => DeclaredType().Matches(file.text))
                .Select(static match => match.Groups[1].Value)
                .Where(static name => name.EndsWith("Attribute", StringComparison.Ordinal))
                .Select(static name => name[..^"Attribute".Length])
        );

        var broken = files
            .Where(static file => !IsUpper(file.name) && !allowed.Any(start => file.name.StartsWith(start, StringComparison.Ordinal)))
            .SelectMany(file =>
                Word()
                    .Matches(file.text)
                    .Select(static match => match.Groups[1].Value)
                    .Where(upperTypes.Contains)
                    .Distinct()
                    .Select(type => $"{file.name} names {type}")
            );
        Assert.Empty(broken);

        static IEnumerable<string> Types(IEnumerable<(string name, string text)> files) =>
            files.SelectMany(static file => DeclaredType().Matches(file.text).Select(static match => match.Groups[1].Value));
    }

    /// <summary>A small game may have a "Level" of its own. It can only be named together with the namespace.</summary>
    private static bool HasOwnNamespace(string text) => text.Contains("namespace Zomvara.", StringComparison.Ordinal);

    private static bool IsUpper(string file) => upperFolders.Contains(file.Split('/')[0]);
}
