using Engine.Network;
using Game.Match.Effects;

namespace Game.Match.Status;

/// <summary>The effects that show on a character.</summary>
[Wire]
public readonly partial record struct StatusSyncData(EffectType[]? ActiveEffects, StackData[]? ActiveStacks);
