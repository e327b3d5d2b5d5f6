namespace Zomvara;

/// <summary>Families of devices. Each family has sprites of its own for its buttons.</summary>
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
