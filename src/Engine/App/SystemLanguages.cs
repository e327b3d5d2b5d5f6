namespace Zomvara.Engine;

/// <summary>The languages in which the programs of a Linux system speak, as its variables name them.</summary>
public static class SystemLanguages
{
    private const string List = "LANGUAGE";

    /// <summary>The first of them that is set holds the language of messages.</summary>
    private static readonly string[] locales = ["LC_ALL", "LC_MESSAGES", "LANG"];

    /// <summary>Tags such as "de" and "pt-BR", the player's first choice first.</summary>
    /// <param name="variable">Finds the value of a variable.</param>
    public static string[] Read(Func<string, string?> variable)
    {
        var locale = locales.Select(variable).FirstOrDefault(static value => !string.IsNullOrEmpty(value)) ?? "";
        // Whoever asks for no language at all gets the one in which programs are written, whatever the list says.
        if (locale is "C" or "POSIX")
            return [];
        return [.. (variable(List) ?? "").Split(':').Append(locale).Select(Name).Where(static name => name is not ("" or "C"))];
    }

    /// <summary>Leaves out letters and variants: "de_DE.UTF-8@euro".</summary>
    private static string Name(string value) => value.Split('.', '@')[0].Replace('_', '-');
}
