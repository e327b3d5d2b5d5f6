/*
 * Lets the game give the story functions with typed parameters, although the story passes its
 * arguments as an untyped array. Each public overload wraps the function in a call that turns the
 * entries of that array into the wanted types, and hands it to Bind with the number of its
 * parameters. Bind checks that number on each call and registers the wrapper as not safe to look
 * ahead. A wrong count or an argument that does not convert throws a StoryError before the game's
 * function runs.
 */
using System.Globalization;

namespace Zomvara.Ink;

/// <summary>Binds functions whose arguments have types. They are called once, when the story really comes to them.</summary>
public static class TypedFunctions
{
    public static void BindExternalFunction(this Story story, string name, Action function) =>
        Bind(
            story,
            name,
            0,
            a =>
            {
                function();
                // An action has no result, so the story gets null.
                return null;
            }
        );

    public static void BindExternalFunction<T1>(this Story story, string name, Action<T1> function) =>
        Bind(
            story,
            name,
            1,
            a =>
            {
                function(To<T1>(a, 0));
                return null;
            }
        );

    public static void BindExternalFunction<T1, T2>(this Story story, string name, Action<T1, T2> function) =>
        Bind(
            story,
            name,
            2,
            a =>
            {
                // Arguments are converted from left to right before the call, so the error names
                // the first one that does not fit.
                function(To<T1>(a, 0), To<T2>(a, 1));
                return null;
            }
        );

    public static void BindExternalFunction<T1, T2, T3>(this Story story, string name, Action<T1, T2, T3> function) =>
        Bind(
            story,
            name,
            3,
            a =>
            {
                function(To<T1>(a, 0), To<T2>(a, 1), To<T3>(a, 2));
                return null;
            }
        );

    public static void BindExternalFunction<T1, T2, T3, T4>(this Story story, string name, Action<T1, T2, T3, T4> function) =>
        Bind(
            story,
            name,
            4,
            a =>
            {
                function(To<T1>(a, 0), To<T2>(a, 1), To<T3>(a, 2), To<T4>(a, 3));
                return null;
            }
        );

    public static void BindExternalFunction<TResult>(this Story story, string name, Func<TResult> function) =>
        Bind(story, name, 0, a => function());

    public static void BindExternalFunction<T1, TResult>(this Story story, string name, Func<T1, TResult> function) =>
        Bind(story, name, 1, a => function(To<T1>(a, 0)));

    public static void BindExternalFunction<T1, T2, TResult>(this Story story, string name, Func<T1, T2, TResult> function) =>
        Bind(story, name, 2, a => function(To<T1>(a, 0), To<T2>(a, 1)));

    public static void BindExternalFunction<T1, T2, T3, TResult>(this Story story, string name, Func<T1, T2, T3, TResult> function) =>
        Bind(story, name, 3, a => function(To<T1>(a, 0), To<T2>(a, 1), To<T3>(a, 2)));

    public static void BindExternalFunction<T1, T2, T3, T4, TResult>(
        this Story story,
        string name,
        Func<T1, T2, T3, T4, TResult> function
    ) => Bind(story, name, 4, a => function(To<T1>(a, 0), To<T2>(a, 1), To<T3>(a, 2), To<T4>(a, 3)));

    /// <summary>
    /// The count must match the entries that the call reads, because To indexes the array without
    /// looking at its length.
    /// </summary>
    private static void Bind(Story story, string name, int count, Func<object?[], object?> call) =>
        story.BindGeneralFunction(
            name,
            arguments =>
                arguments.Length == count
                    ? call(arguments)
                    : throw new StoryError($"the function '{name}' takes {count} arguments, not {arguments.Length}"),
            isSafeToLookAhead: false
        );

    /// <summary>Numbers, truth values and texts turn into each other where that makes sense.</summary>
    private static T To<T>(object?[] arguments, int index)
    {
        var value = arguments[index];
        // Null does not match here, whatever T is, and goes on to Converted.
        if (value is T fitting)
            return fitting;
        // Converted returns null where it knows no way, and null is no T, so that ends in the
        // error. Arguments are told from 1: a bad arguments[0] is "argument 1".
        return Converted(value, typeof(T)) is T result
            ? result
            : throw new StoryError($"argument {index + 1} should be {typeof(T).Name}, but it is '{value}'");
    }

    private static object? Converted(object? value, Type type)
    {
        // Texts and truth values are left to Value's own rules, so they do not need a number to
        // start from.
        if (type == typeof(string))
            return Value.From(value).ToString();
        if (type == typeof(bool))
            return Value.From(value).IsTrue;
        if (!TryGetNumber(value, out var number))
            return null;
        // The number has to be boxed as exactly the wanted type, since a boxed double would not
        // match a T of float or int.
        if (type == typeof(float))
            return (float)number;
        // Math.Round takes a half to the even neighbour: 2.5 becomes 2, and 3.5 becomes 4.
        if (type == typeof(int))
            return (int)Math.Round(number);
        // Any other type, such as long, is met only by a value that already has it.
        return type == typeof(double) ? number : null;
    }

    private static bool TryGetNumber(object? value, out double number)
    {
        // NaN marks what is not a number yet, so a float that is NaN is refused too.
        number = value switch
        {
            bool b => b ? 1 : 0,
            int i => i,
            long l => l,
            float f => f,
            _ => double.NaN,
        };
        // Only text gets this second try. The invariant culture reads "2.5" alike on every system,
        // and "2,5" is no number.
        return !double.IsNaN(number)
            || value is string text && double.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out number);
    }
}
