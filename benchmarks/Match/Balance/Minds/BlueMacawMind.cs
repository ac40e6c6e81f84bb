using System.Numerics;
using Game.Match.Animals;
using Game.Match.Bots;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Benchmarks.Match;

/// <summary>Plays against enemies as long as some are within hearing, then for its own health, and for speed when it has to leave.</summary>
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
