using System.Diagnostics.CodeAnalysis;

namespace Game.Presentation.Effects;

/// <summary>Names an event of the sound banks; without a name it plays nothing.</summary>
public readonly record struct SoundEvent(string? Name) : IParsable<SoundEvent>
{
    public bool IsValid => !string.IsNullOrEmpty(Name);

    public static SoundEvent Parse(string s, IFormatProvider? provider) => new(s);

    public static bool TryParse([NotNullWhen(true)] string? s, IFormatProvider? provider, out SoundEvent result)
    {
        result = new SoundEvent(s);
        return s != null;
    }
}
