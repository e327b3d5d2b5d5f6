using Zomvara;

namespace ZVLevelEditor;

/// <summary>A field for a number, or for a formula in curly brackets.</summary>
public sealed class ExpInputField : ZVInputField
{
    /// <summary>Returns the character if it may be inserted there, or '\0'.</summary>
    public char Validator(string text, int charIndex, char addedChar)
    {
        addedChar = PlainLetters.InNumber(addedChar);
        var isFormula = text.StartsWith('{');
        if (charIndex == 0 && isFormula || charIndex == text.Length && text.EndsWith('}'))
            return '\0';
        if (isFormula || charIndex == 0 && addedChar == '{')
            return addedChar;
        // In a formula, a comma separates arguments. In a number, it is the point of many keyboards.
        if (addedChar == ',')
            addedChar = '.';
        var fitsNumber = char.IsAsciiDigit(addedChar) || addedChar == '-' && charIndex == 0 || addedChar == '.' && !text.Contains('.');
        return fitsNumber ? addedChar : '\0';
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        onValidateInput = Validator;
    }
}
