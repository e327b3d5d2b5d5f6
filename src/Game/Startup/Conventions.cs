using System.Reflection;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;

namespace Zomvara;

/// <summary>
/// Any class of the game may have two static methods that are found by their names and run at every start of the game: "void
/// ResetStatics()" sets the static fields back to their first values, because they outlive scenes and, in tests, whole games; "void
/// Register()" registers the scenes and templates of the class.
/// </summary>
public static class Conventions
{
    private static readonly List<Action> resets = [];
    private static readonly List<Action> registers = [];

    static Conventions() => Find();

    public static void ResetAll() => resets.ForEach(reset => reset());

    public static void RegisterAll() => registers.ForEach(register => register());

    /// <summary>
    /// Searches the list of methods in the program file itself. Asking every class by reflection would take a tenth of a second.
    /// </summary>
    private static unsafe void Find()
    {
        var assembly = typeof(Conventions).Assembly;
        if (!assembly.TryGetRawMetadata(out var start, out var length))
            throw new InvalidOperationException("The program has no table of its methods");
        var table = new MetadataReader(start, length);
        foreach (var handle in table.MethodDefinitions)
        {
            var method = table.GetMethodDefinition(handle);
            if ((method.Attributes & MethodAttributes.Static) == 0)
                continue;
            List<Action> list;
            if (table.StringComparer.Equals(method.Name, "ResetStatics"))
                list = resets;
            else if (table.StringComparer.Equals(method.Name, "Register"))
                list = registers;
            else
                continue;
            if (assembly.ManifestModule.ResolveMethod(MetadataTokens.GetToken(handle)) is not MethodInfo found)
                continue;
            if (found.GetParameters().Length == 0 && !found.DeclaringType!.ContainsGenericParameters)
                list.Add(found.CreateDelegate<Action>());
        }
    }
}
