/*
 * Leads the helpers to printes and printesw, which test the switch before they write. A new helper
 * that goes through one of these two stays silent in the same way.
 */
using System.Diagnostics;

namespace Zomvara;

/// <summary>Print helpers for plain classes. They write to the log only where <see cref="BuildKind.IsEditor"/> is true.</summary>
public abstract class ZVClassDll
{
    public void printe(object? value) => printes(value);

    public static void printes(object? value)
    {
        if (BuildKind.IsEditor)
            Log.Info(value);
    }

    public void printw(object? value) => printesw(value);

    public static void printesw(object? value)
    {
        if (BuildKind.IsEditor)
            Log.Warning(value);
    }

    public void printe_frame(object? value) => printes($"{Time.frameCount} -> {value}");

    /// <summary>
    /// The text is formatted before the switch is tested, so the format and its arguments have to
    /// match even where nothing is written.
    /// </summary>
    public void printef(string format, params object?[] arguments) => printes(string.Format(format, arguments));

    public static void printem(object? value)
    {
        // Leaving early spares the walk up the stack. Frame 1 below is the method that called this
        // one.
        if (!BuildKind.IsEditor)
            return;
        var caller = new StackFrame(1).GetMethod();
        printes($"{caller?.DeclaringType?.Name}.{caller?.Name}() -> {value}");
    }
}
