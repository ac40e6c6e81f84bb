namespace Engine.Network;

/// <summary>Keeps reliable calls that have arrived before their object or component was spawned.</summary>
internal sealed class EarlyCalls
{
    private const int MostKept = 256;
    private const double LongestWait = 10;

    private readonly List<EarlyCall> _calls = [];

    public void Keep(uint netId, uint slot, ArraySegment<byte> data, double now)
    {
        _calls.RemoveAll(call => call.Until < now);
        if (_calls.Count == MostKept)
            _calls.RemoveAt(0);

        _calls.Add(new EarlyCall(netId, slot, data.ToArray(), now + LongestWait));
    }

    /// <summary>Delivers the calls for those components of an object that exist now, in order.</summary>
    public void Deliver(NetworkIdentity identity, Action<int, ArraySegment<byte>> receive)
    {
        for (var i = 0; i < _calls.Count; i++)
        {
            var call = _calls[i];
            if (call.NetId != identity.NetId || !identity.InSlot(call.Slot).Exists())
                continue;

            _calls.RemoveAt(i--);
            // Delivered as if unreliable, so that a call whose object has disappeared meanwhile is dropped and not kept again.
            receive(1, call.Data);
        }
    }

    public void Clear() => _calls.Clear();

    private readonly record struct EarlyCall(uint NetId, uint Slot, byte[] Data, double Until);
}
