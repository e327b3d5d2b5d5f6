namespace Zomvara;

/// <summary>What happened to a patient's row.</summary>
public enum NarrateInfoType
{
    Connect,
    Update,
    Disconnect,
    Online,
    Offline,
}
