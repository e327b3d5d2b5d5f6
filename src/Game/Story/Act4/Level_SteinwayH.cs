namespace Zomvara;

/// <summary>Pip is under the blanket with a torch. Only eyes are left on the wires.</summary>
public sealed class Level_SteinwayH(ZVLevelData data) : BirdChoir(data);
