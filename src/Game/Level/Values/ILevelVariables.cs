namespace Zomvara;

/// <summary>Works out the formulas in level files, for those who don't know the running level's class.</summary>
public interface ILevelVariables
{
    /// <summary>Replaces every expression in curly brackets by its value; throws when one cannot be evaluated.</summary>
    string EvaluateCurlyBracketsInString(string text);

    /// <summary>The value of an expression: a bool, a number or a text.</summary>
    object EvalStringWithVariables(string expression);

    /// <summary>The public variable of that name.</summary>
    object? GetVariable(string name);
}
