/*
 * Adds a third state to a switch; On is zero, so unset fields read as On.
 */
namespace Zomvara;

public enum ZVBool
{
    On,
    Off,
    DontOverride,
}
