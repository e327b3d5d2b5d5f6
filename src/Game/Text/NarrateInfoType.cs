namespace Zomvara;

/// <summary>What happened to a patient, for players who listen.</summary>
public enum NarrateInfoType { Connect, Update, Disconnect, Online, Offline }
