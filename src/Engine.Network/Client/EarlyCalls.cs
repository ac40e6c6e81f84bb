namespace Engine.Network;

/// <summary>Keeps reliable calls that overtook the appearance of their object on another channel.</summary>
internal sealed class EarlyCalls
{
    private const int MostKept = 256;
    private const double LongestWait = 10;

    private readonly List<(uint NetId, byte[] Data, double Until)> _calls = [];

    public void Keep(uint netId, ArraySegment<byte> data, double now)
    {
        _calls.RemoveAll(call => call.Until < now);
        if (_calls.Count < MostKept)
            _calls.Add((netId, data.ToArray(), now + LongestWait));
    }

    /// <summary>Hands over the calls of an object that is there now, in their order.</summary>
    public void Deliver(uint netId, Action<int, ArraySegment<byte>> receive)
    {
        for (var i = 0; i < _calls.Count; i++)
        {
            if (_calls[i].NetId != netId)
                continue;

            var data = _calls[i].Data;
            _calls.RemoveAt(i--);
            // As an unreliable one, which is not kept again should the object be gone.
            receive(1, data);
        }
    }

    public void Clear() => _calls.Clear();
}
