namespace Engine.Network;

/// <summary>Keeps reliable calls that have arrived before their component was spawned or ready.</summary>
internal sealed class EarlyCalls
{
    private const int MostKept = 256;
    private const double LongestWait = 10;

    private readonly List<EarlyCall> _calls = [];

    /// <summary>Whether an object, or one of its components, has such calls, which later ones must not overtake.</summary>
    public bool Has(uint netId, uint? slot = null)
    {
        foreach (var call in _calls)
        {
            if (call.NetId == netId && (slot == null || call.Slot == slot))
                return true;
        }

        return false;
    }

    public void Keep(uint netId, uint slot, ArraySegment<byte> data, double now)
    {
        _calls.RemoveAll(call => call.Until < now);
        if (_calls.Count == MostKept)
            _calls.RemoveAt(0);

        _calls.Add(new EarlyCall(netId, slot, data.ToArray(), now + LongestWait));
    }

    /// <summary>Delivers the calls for those components that are ready now, in order.</summary>
    public void Deliver(Func<uint, NetworkIdentity?> find, Action<int, ArraySegment<byte>> receive)
    {
        for (var i = 0; i < _calls.Count; i++)
        {
            var call = _calls[i];
            var identity = find(call.NetId);
            if (!identity.Exists() || identity.InSlot(call.Slot) is not { IsReady: true })
                continue;

            _calls.RemoveAt(i--);
            // Delivered as if unreliable, so that a call whose object has disappeared meanwhile is dropped and not kept again.
            receive(1, call.Data);
        }
    }

    /// <summary>Drops the calls of an object that has left. If it comes back, the server repeats those that still count.</summary>
    public void Forget(uint netId)
    {
        for (var i = _calls.Count - 1; i >= 0; i--)
        {
            if (_calls[i].NetId == netId)
                _calls.RemoveAt(i);
        }
    }

    public void Clear() => _calls.Clear();

    private readonly record struct EarlyCall(uint NetId, uint Slot, byte[] Data, double Until);
}
