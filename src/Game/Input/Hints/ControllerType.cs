namespace Zomvara;

/// <summary>Families of devices that have pictures of their own for their buttons.</summary>
public enum ControllerType
{
    Keyboard,
    SonyDualshock,
    Nintendo,
    Xbox,
    None,
    SonyDualsense,
    Steam,
}
