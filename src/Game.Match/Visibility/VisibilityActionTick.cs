using Engine.Network;

namespace Game.Match.Visibility;

/// <summary>The last action that gave a hidden player away.</summary>
[Wire]
public readonly partial record struct VisibilityActionTick(int ActionTick, int Delay);
