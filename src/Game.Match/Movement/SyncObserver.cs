using Engine.Network;
using Game.Match.Visibility;

namespace Game.Match.Movement;

/// <summary>A client that receives the positions of characters.</summary>
internal sealed class SyncObserver(NetworkConnection connection)
{
    public SyncStateList States { get; } = new();

    public Viewer Viewer { get; private set; } = Viewer.Of(connection);

    public void BeginTick() => Viewer = Viewer.Of(connection);
}
