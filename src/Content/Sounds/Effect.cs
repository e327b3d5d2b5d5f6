namespace Zomvara.Content;

/// <summary>One line of a sound: when it begins (0 is the beat, less is before it), and what plays.</summary>
/// <param name="Voice">An instrument, or a recording when <paramref name="Recording"/> names one.</param>
public readonly record struct EffectPart(
    double Start,
    SoundSettings Voice,
    string Seed,
    int Midi,
    double Seconds,
    double Strength,
    string Recording
);

/// <summary>A sound as it is written, every variant spelled out.</summary>
public sealed record Effect(string Name, string Folder, SoundSettings Settings, List<EffectPart> Parts);
