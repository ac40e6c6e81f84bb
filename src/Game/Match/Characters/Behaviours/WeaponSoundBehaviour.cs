/*
 * Maps sound types to a weapon's sound events; a type without an entry gives SoundEvent's default
 * value, not an exception.
 */
using Engine;
using Game.App;
using Game.Presentation.Effects;

namespace Game.Match.Characters;

/// <summary>The sounds of a weapon.</summary>
public sealed partial class WeaponSoundBehaviour : DataAsset
{
    [Field] private OrderedDictionary<SoundType, SoundEvent> _soundEventDictionary = [];

    public SoundEvent GetSoundEvent(SoundType type) => _soundEventDictionary.GetValueOrDefault(type);
}
