using System.Globalization;

namespace Zomvara;

/// <summary>
/// One line of text that calls a method or changes a variable: "SetRowLength(0, 3)", "i0 = 3", "room2.SetVignetteAlpha(0.5)", "b1++".
/// </summary>
public sealed class CustomMethodCall
{
    private enum Operation
    {
        Call,
        Set,
        Increment,
        Decrement,
        Get,
    }

    private static readonly (string Text, Operation Operation)[] changes =
    [
        ("=", Operation.Set),
        ("++", Operation.Increment),
        ("--", Operation.Decrement),
    ];

    private readonly LevelBase level;
    private readonly string text;
    private readonly string place;
    private readonly LevelMember? member;
    private readonly object? target;
    private readonly Operation operation;
    private readonly string value = "";
    private readonly string[] arguments = [];

    /// <summary>Finds the member that the text names. The values in it are worked out at every run.</summary>
    /// <param name="place">Where the line stands in the level, for complaints in the log.</param>
    public CustomMethodCall(string text, LevelBase level, string place = "")
    {
        this.text = text;
        this.place = place == "" ? "" : $" ({place})";
        this.level = level;
        if (text.Length > LevelBudget.MaxText)
        {
            Log.Warning($"CallCustomMethod: a line of {text.Length} characters is left out{this.place}");
            return;
        }
        var (owner, ownerObject, rest) = Prefix(text.Trim(), level);
        if (!rest.Contains('(') || rest.Contains('='))
        {
            (operation, var field, value) = SplitChange(rest);
            (member, target) = Find(field, static m => !m.isMethod);
        }
        if (member is null)
        {
            operation = Operation.Call;
            var open = rest.IndexOf('(');
            (member, target) = Find(open > 0 ? rest[..open].Trim() : rest.Trim(), static m => !m.isField);
            if (open > 0)
                arguments = Arguments(rest[open..].Trim());
        }

        if (member is null)
            Log.Warning($"CallCustomMethod: Method {text} doesn't exist{this.place}");
        else if (member.isRefused)
            Log.Warning($"CallCustomMethod: {member.name} is refused to level files{this.place}");

        // With "vfx." or a room in front, the name may still be one of the level's.
        (LevelMember?, object?) Find(string name, Predicate<LevelMember> fits)
        {
            if (LevelCalls.Find(owner, name) is { } own && fits(own))
                return (own, ownerObject);
            return LevelCalls.Find(level.GetType(), name) is { } common && fits(common) ? (common, level) : default;
        }
    }

    /// <summary>Calls the method or changes the field. When a value can't be worked out, nothing happens, and the log tells why.</summary>
    public void Run()
    {
        if (member is not { isRefused: false } || target is null || operation == Operation.Get)
            return;
        var now = value;
        try
        {
            if (operation != Operation.Call)
            {
                member.Change(target, Changed);
                return;
            }
            var values = new object[arguments.Length];
            for (var i = 0; i < values.Length; i++)
                values[i] = Decode(now = arguments[i], member.Parameters.ElementAtOrDefault(i)?.ParameterType);
            now = text;
            member.Call(target, values);
        }
        catch (Exception e)
        {
            Log.Warning($"ERROR decoding {now} in custom method {text}: {Explain(e)}{place}");
        }
    }

    /// <summary>What the runtime says about these errors helps only those who know the code.</summary>
    private static string Explain(Exception e) =>
        e switch
        {
            IndexOutOfRangeException or ArgumentOutOfRangeException => "there is nothing with this number. The first row has the number 0",
            NullReferenceException => "it needs something that the level doesn't have at this moment, such as a row, a picture or a song",
            _ => e.Message,
        };

    private static (Type Owner, object? Target, string Name) Prefix(string text, LevelBase level)
    {
        if (text.StartsWith("vfx.", StringComparison.Ordinal))
            return (typeof(scrVfxControl), ZVBase.Vfx, text[4..]);
        if (text.StartsWith("level.", StringComparison.Ordinal))
            return (level.GetType(), level, text[6..]);
        for (var room = 0; room < GC.RoomsCount; room++)
            foreach (var prefix in (string[])[$"room[{room}].", $"room{room + 1}."])
                if (text.StartsWith(prefix, StringComparison.Ordinal))
                    return (typeof(ZVRoom), ZVBase.game.rooms.ElementAtOrDefault(room), text[prefix.Length..]);
        return (level.GetType(), level, text);
    }

    private static (Operation Operation, string Name, string Value) SplitChange(string text)
    {
        foreach (var (sign, operation) in changes)
            if (text.IndexOf(sign, StringComparison.Ordinal) is >= 0 and var at)
                return (operation, text[..at].Trim(), text[(at + sign.Length)..].Trim());
        return (Operation.Get, text.Trim(), "");
    }

    private static string[] Arguments(string list) =>
        list is ['(', .. var values, ')'] && values.Trim() != "" ? Array.ConvertAll(values.Split(','), static a => a.Trim()) : [];

    /// <summary>
    /// Finds out by its text what kind of value an argument is. Level files rely on this order of tests: "untrue" is true.
    /// </summary>
    private object Decode(string argument, Type? type)
    {
        if (argument.Contains("str:", StringComparison.Ordinal))
            return argument[4..];
        if (argument is ['"', .., '"'])
            return argument[1..^1];
        if (argument.Contains("true", StringComparison.Ordinal))
            return true;
        if (argument.Contains("false", StringComparison.Ordinal))
            return false;
        if (argument.Contains('.') && float.TryParse(argument, CultureInfo.InvariantCulture, out var number))
            return number;
        if (int.TryParse(argument, CultureInfo.InvariantCulture, out var whole))
            return whole;
        // A formula becomes what the method takes, as it does for a variable: half a second must not be rounded to none.
        return Convert.ChangeType(Evaluate(argument), type is { IsPrimitive: true } ? type : typeof(int), CultureInfo.InvariantCulture);
    }

    private object? Changed(object? old, Type type)
    {
        if (operation == Operation.Set && value.Contains("str:", StringComparison.Ordinal))
            return value[4..];
        if (operation == Operation.Set)
            return Convert.ChangeType(Evaluate(value), type, CultureInfo.InvariantCulture);
        return Convert.ChangeType(
            Convert.ToDouble(old, CultureInfo.InvariantCulture) + (operation == Operation.Increment ? 1 : -1),
            type,
            CultureInfo.InvariantCulture
        );
    }

    private object Evaluate(string formula) => level.EvalStringWithVariables(formula);
}
