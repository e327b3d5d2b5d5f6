/*
 * Checks through reflection that a game leaves no trace in the static fields of the game's
 * assembly. It plays a game, spoils the collected fields, plays again and compares the values
 * taken in both. Values() picks the fields and Another() decides which types can be spoiled.
 */
using System.Reflection;
using System.Runtime.CompilerServices;
using Xunit;

namespace Zomvara.Game.Tests.Core;

/// <summary>Static fields keep their values between two games in one process. The next game must still begin like the first one.</summary>
public sealed class StaticsTests
{
    [Fact]
    public void ASecondGameBeginsLikeTheFirst()
    {
        using var folder = new TestFolder();
        // This game is not recorded: what a first start leaves behind is then there before either
        // snapshot.
        using (folder.Play()) { }
        Dictionary<FieldInfo, object?> first,
            second;
        using (folder.Play())
            first = Values();
        // A field that the next start does not set keeps this wrong value and turns up in the list
        // of changes.
        foreach (var (field, value) in first)
            field.SetValue(null, Another(value));
        using (folder.Play())
            second = Values();
        var changed = first
            .Keys.Where(f => !Equals(first[f], second[f]))
            .Select(f => $"{f.DeclaringType!.Name}.{f.Name} was {first[f]} and is {second[f]}")
            .ToArray();
        Assert.True(changed.Length == 0, "Statics that ResetStatics() of their class leaves out:\n" + string.Join("\n", changed));
    }

    private static Dictionary<FieldInfo, object?> Values() =>
        typeof(GameStart)
            .Assembly.GetTypes()
            .Where(t => !t.ContainsGenericParameters && t.GetCustomAttribute<CompilerGeneratedAttribute>() is null)
            .SelectMany(t => t.GetFields(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
            .Where(f => !f.IsInitOnly && !f.IsLiteral && Another(f.GetValue(null)) is not null)
            .ToDictionary(f => f, f => f.GetValue(null));

    /// <summary>
    /// The result differs from the input, as true becomes false and 3 becomes 20; null means that
    /// the field is left out.
    /// </summary>
    private static object? Another(object? value) =>
        value switch
        {
            bool b => !b,
            int i => i + 17,
            float f => f + 17,
            double d => d + 17,
            string s => s + "?",
            Enum e => Enum.ToObject(e.GetType(), Convert.ToInt32(e) + 1),
            _ => null,
        };
}
