using System.Numerics;
using Engine.Network;

namespace Game.Match.Movement;

public sealed partial class MovementController
{
    /// <summary>On the server, puts the character somewhere else, on all sides.</summary>
    public void SyncWarp(Vector3 toPosition)
    {
        if (!ServerOnly())
            return;

        Warp(toPosition);
        if (!IsClient)
            RpcWarp(toPosition);
    }

    [ClientCall] public partial void RpcWarp(Vector3 toPosition);

    private void OnRpcWarp(Vector3 toPosition) => Warp(toPosition);

    /// <summary>On the server, writes the transform on all sides; the body takes it over with the next physics step.</summary>
    public void SetPosition(Vector3 position)
    {
        if (!ServerOnly())
            return;

        Transform.Position = position;
        RpcSetPosition(position);
    }

    [ClientCall] public partial void RpcSetPosition(Vector3 position);

    private void OnRpcSetPosition(Vector3 position) => Transform.Position = position;

    /// <summary>Puts this copy of the character where a state says.</summary>
    public void SyncState(PlayerState overrideState) => Place(overrideState.Position);

    private void Warp(Vector3 position)
    {
        Place(position);
        // A late move must not take the character back to where it was before.
        ClearHistory();
    }

    private void Place(Vector3 position)
    {
        Transform.Position = position;
        _rigidbody.Position = position;
    }
}
