/*
 * Lists the systems the game distinguishes; None is zero, the value of an unset field.
 */
namespace Zomvara;

public enum Platform
{
    None,
    Linux,
    Mac,
    Windows,
    Android,
    iOS,
    Switch,
    WebGL,
    Xbox,
}
