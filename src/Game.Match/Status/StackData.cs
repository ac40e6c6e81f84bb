using Engine.Network;

namespace Game.Match.Status;

/// <summary>The number of stacks of one kind of status on a character.</summary>
[Wire]
public readonly partial record struct StackData(StackType StackType, int Stacks);
