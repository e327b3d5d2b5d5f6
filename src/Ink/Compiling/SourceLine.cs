namespace Zomvara.Ink;

/// <summary>Where something stands in the source.</summary>
internal readonly record struct SourceLine(string File, int Number);
