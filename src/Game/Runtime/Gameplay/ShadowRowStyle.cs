namespace Zomvara;

/// <summary>
/// In levels for two players, a row can have a copy for the second player. This tells which of the two rows knows the other's number.
/// </summary>
public enum ShadowRowStyle
{
    HostToShadowIf2P,
    ShadowToHost,
}
