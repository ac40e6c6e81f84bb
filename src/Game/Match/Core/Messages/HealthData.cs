using Engine.Network;
using Game.Match.Health;

namespace Game.Match.Core;

/// <summary>Someone's health, and what changed it last.</summary>
[Wire]
public readonly partial record struct HealthData(
    short Health,
    short MaxHealth,
    short Shield,
    ChangeHealthOrigin Origin,
    bool WasCriticalHit,
    bool SkipShieldSound);
