using Engine.Network;
using Game.Match.Effects;

namespace Game.Match.Status;

/// <summary>The visible effects and stacks of a character's statuses.</summary>
[Wire]
public readonly partial record struct StatusSyncData(EffectType[]? ActiveEffects, StackData[]? ActiveStacks);
