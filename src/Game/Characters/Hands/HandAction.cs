namespace Zomvara;

/// <summary>What an arm does.</summary>
public enum HandAction
{
    Show,
    Hide,
    Raise,
    Lower,
    Unset,
}
