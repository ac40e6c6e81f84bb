/*
 * Looks up a weapon's sound event by type; a type without an entry gives the default value, not an
 * exception.
 */
using Game.Match.Animals;
using Game.Platform.Sound;

namespace Game.Match.Skills;

/// <summary>The sounds of a weapon.</summary>
[Presentation]
public sealed partial class WeaponSoundBehaviour : DataAsset
{
    [Field] private OrderedDictionary<SoundType, SoundEvent> _soundEventDictionary = [];

    public SoundEvent GetSoundEvent(SoundType type) => _soundEventDictionary.GetValueOrDefault(type);
}
