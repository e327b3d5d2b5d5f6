/*
 * Checks which language tags SystemLanguages.Read yields, and in which order, for variables that
 * it asks for through a lookup function, so the cases need no real environment.
 */
using Xunit;

namespace Zomvara.Engine.Tests;

public class SystemLanguagesTests
{
    [Theory]
    [InlineData("LANG=de_DE.UTF-8", "de-DE")]
    [InlineData("LANG=de_DE.UTF-8 LC_MESSAGES=fr_FR", "fr-FR")]
    [InlineData("LANG=de_DE.UTF-8 LC_MESSAGES=fr_FR LC_ALL=pl_PL@euro", "pl-PL")]
    [InlineData("LANG=de_DE.UTF-8 LC_ALL= LANGUAGE=pt_BR:es", "pt-BR es de-DE")]
    [InlineData("LANGUAGE=ja", "ja")]
    [InlineData("LANG=de_DE.UTF-8 LC_ALL=C LANGUAGE=ja", "")]
    [InlineData("LANG=C.UTF-8 LANGUAGE=ja", "ja")]
    [InlineData("", "")]
    public void The_player_s_variables_count_in_the_order_that_all_programs_know(string variables, string expected)
    {
        // The count of 2 drops the lone empty string that an empty input leaves. "LC_ALL=" stays
        // in with an empty value, while a missing name gives null.
        var set = variables
            .Split(' ')
            .Select(static v => v.Split('=', 2))
            .Where(static v => v.Length == 2)
            .ToDictionary(v => v[0], v => v[1]);
        Assert.Equal(expected, string.Join(' ', SystemLanguages.Read(set.GetValueOrDefault)));
    }
}
