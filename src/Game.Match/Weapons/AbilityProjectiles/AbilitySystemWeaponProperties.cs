using System.Numerics;
using Engine.Network;
using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>One wave of an attack that strikes in several.</summary>
[Wire]
public readonly partial record struct AbilitySystemWeaponProperties(
    uint PlayerNetId,
    int AttackId,
    int SpawnTick,
    Vector3 Origin,
    Vector3 Direction,
    float Range,
    float Radius,
    int Damage,
    float Knockback,
    short DurationInTicks,
    short LandingDelayInTicks,
    float WaveSize,
    int ActualWave,
    int TotalWaves,
    short DelayBetweenWaves,
    float WaveDuration,
    float Angle,
    Vector3 Size,
    SkillRarity Rarity);
