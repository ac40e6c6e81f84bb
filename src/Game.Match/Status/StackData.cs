using Engine.Network;

namespace Game.Match.Status;

/// <summary>How often one kind of status lies on a character.</summary>
[Wire]
public readonly partial record struct StackData(StackType StackType, int Stacks);
