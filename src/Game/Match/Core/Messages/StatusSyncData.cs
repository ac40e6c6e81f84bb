using Engine.Network;
using Game.Presentation.Effects;

namespace Game.Match.Core;

/// <summary>The effects that show on a character.</summary>
[Wire]
public readonly partial record struct StatusSyncData(EffectType[]? ActiveEffects, StackData[]? ActiveStacks);
