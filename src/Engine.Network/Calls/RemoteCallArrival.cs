using System.ComponentModel;

namespace Engine.Network;

/// <summary>The side at which a remote call has arrived; it refuses calls that belong to the other side.</summary>
[EditorBrowsable(EditorBrowsableState.Never)]
public readonly struct RemoteCallArrival(NetworkConnection sender, bool atServer)
{
    /// <summary>Whether a call of this kind may run on this side; if not, the call is refused with its name.</summary>
    public bool Accepts(RemoteCallKind kind, string name)
    {
        if (kind == RemoteCallKind.Server == atServer)
            return true;

        sender.Refuse(kind switch
        {
            RemoteCallKind.Server => $"Command {name} called on client.",
            RemoteCallKind.Client => $"RPC {name} called on server.",
            _ => $"TargetRPC {name} called on server.",
        });
        return false;
    }

    /// <summary>Refuses a call with more arguments than expected.</summary>
    public void CheckEnd(NetworkReader reader)
    {
        if (reader.Remaining > 0)
            throw new WireException($"A call has {reader.Remaining} bytes too many.");
    }
}
