using Engine.Network;

namespace Game.Match.Visibility;

/// <summary>The last action that revealed a hidden player.</summary>
[Wire]
public readonly partial record struct VisibilityActionTick(int ActionTick, int Delay);
