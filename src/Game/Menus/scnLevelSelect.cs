namespace Zomvara;

/// <summary>The ward from which the player picks story levels.</summary>
public class scnLevelSelect : scnBase
{
    public new static scnLevelSelect? instance;

    public ZVInk? rdInk;
}
