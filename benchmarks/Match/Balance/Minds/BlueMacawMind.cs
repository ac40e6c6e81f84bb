using System.Numerics;
using Game.Match.Animals;
using Game.Match.Bots;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Benchmarks.Match;

/// <summary>
/// Plays the song for damage near an enemy that it can beat, the one for speed near a stronger enemy, and the one for health when it is
/// hurt and alone.
/// </summary>
[PlaysToMeasure(CharacterEnum.BlueMacaw)]
internal sealed partial class BlueMacawMind : StrikingBotController
{
    private const float ShareOfRadius = 0.9f;
    private const float Hurt = 0.7f;

    protected override float Reach => ShareOfRadius * Special.Get<float>(NetworkDataType.Radius);

    private MusicAuraType Song =>
        Special.IsTargetWithin(Reach) ? CanIWinThisBattle(Memory.Target) ? MusicAuraType.Damage : MusicAuraType.Speed
        : Health.CurrentHealthPercent < Hurt ? MusicAuraType.Heal
        : MusicAuraType.None;

    private MusicAuraType Playing => GetComponent<MusicAuraController>()!.ActiveMusicAura;

    protected override bool CheckUseSpecial() => Song != MusicAuraType.None && Song != Playing && (Playing != MusicAuraType.None || Special.IsReady);

    protected override void UseSpecial() => Send(new MusicAuraSpecialGameInput(Vector2.UnitX, GameCore.Tick, Song));
}
