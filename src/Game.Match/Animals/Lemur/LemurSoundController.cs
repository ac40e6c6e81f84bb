/*
 * Times the sound of the lemur's landing when its special stops. StopSpecial works out the drop
 * with the same formula as LemurRenderer and schedules Land, which picks the sound by biome.
 */
using Game.Match.Arena;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Platform.Sound;

namespace Game.Match.Animals;

/// <summary>Plays the lemur's landings, which depend on what it lands on.</summary>
[Voice("lemur")]
public sealed partial class LemurSoundController : CharacterSoundController
{
    [Dependency] private static partial GameCore Core { get; }

    private const float SecondsAhead = 0.1f;

    private GameInventoryController? _inventory;

    public override void Setup(CharactersConfigObject characters, PlayerProfile profile)
    {
        base.Setup(characters, profile);
        _inventory = GetComponent<GameInventoryController>();
    }

    public override void StopSpecial(SpecialProperties properties)
    {
        base.StopSpecial(properties);
        if (!_inventory.Exists() || _inventory.GetSkillInSlot(InventorySlotType.Special) is not { SkillData: { } skill })
            return;

        var seconds = LemurRenderer.SecondsOfDrop(type => skill.Get<float>(type)) - SecondsAhead;
        // The last leap takes the full time and other endings half: a drop of 0.7 seconds gives
        // 0.6 or 0.3, as 0.1 is taken off first.
        if (seconds > 0)
            Tween.After(properties.Name == LemurRenderer.LastLeap ? seconds : seconds / 2, Land).For(this);
    }

    /// <summary>
    /// The biome is read when the delay is over, so it is the one under the lemur at that moment.
    /// </summary>
    private void Land() => PlayCharacterSound(
        Core.BiomeManager.GetBiome(Transform.Position).Type == BiomeType.Water ? SoundType.SkillActivateWaterUnique : SoundType.CharacterMissActiveSkill);
}
