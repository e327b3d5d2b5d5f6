namespace Zomvara;

/// <summary>Who points to whom where a row has a copy for the second player.</summary>
public enum ShadowRowStyle
{
    HostToShadowIf2P,
    ShadowToHost,
}
