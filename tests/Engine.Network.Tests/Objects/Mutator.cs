/*
 * Makes damaged messages from recorded ones: Next copies one at random and passes it to Damage one
 * or more times. The same seed and recording give the same sequence, so a failure can be repeated.
 */
namespace Engine.Network.Tests.Objects;

/// <summary>Damages recorded messages as fuzzers do: flips bits, changes lengths, inserts pieces of other messages and extreme values.</summary>
internal sealed class Mutator(IReadOnlyList<byte[]> recorded, int seed)
{
    private static readonly byte[] Edges = [0, 1, 127, 128, 240, 241, 248, 249, 250, 251, 254, 255];

    private readonly Random _random = new(seed);

    public byte[] Next()
    {
        var message = new List<byte>(Pick());
        // Two times in three there is one damage, otherwise two to five, as the upper bound is
        // exclusive.
        for (var count = _random.Next(3) == 0 ? _random.Next(2, 6) : 1; count > 0; count--)
            Damage(message);

        return message.Count == 0 ? [0] : [.. message];
    }

    private byte[] Pick() => recorded[_random.Next(recorded.Count)];

    private void Damage(List<byte> message)
    {
        // The position may lie just behind the end, which appends a whole message. An emptied list
        // can only take this way, so the cases below have a byte at this index.
        var at = _random.Next(message.Count + 1);
        if (at == message.Count)
        {
            message.AddRange(Pick());
            return;
        }

        switch (_random.Next(7))
        {
            case 0:
                message[at] ^= (byte)(1 << _random.Next(8));
                break;
            case 1:
                message[at] = Edges[_random.Next(Edges.Length)];
                break;
            case 2:
                message[at] = (byte)_random.Next(256);
                break;
            case 3:
                // Removes at least one byte and at most the rest: from index 7 of 10 bytes, one to
                // three.
                message.RemoveRange(at, _random.Next(message.Count - at) + 1);
                break;
            case 4:
                message.Insert(at, (byte)_random.Next(256));
                break;
            case 5:
                message.InsertRange(at, Enumerable.Repeat(Edges[_random.Next(Edges.Length)], _random.Next(1, 9)));
                break;
            default:
                var other = Pick();
                message.InsertRange(at, other.AsSpan(_random.Next(other.Length)));
                break;
        }
    }
}
