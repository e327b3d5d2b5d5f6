namespace Zomvara;

/// <summary>Somebody in the picture who can speak from there: a character in a bed, or a decoration.</summary>
public interface ISpeaker
{
    /// <summary>What is seen of the speaker.</summary>
    CustomAnimation body { get; }

    /// <summary>Shows the expression of a line until <see cref="StopHolding"/>.</summary>
    void HoldExpression(string expression);

    void StopHolding();
}
