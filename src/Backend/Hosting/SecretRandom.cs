using System.Runtime.InteropServices;
using System.Security.Cryptography;

namespace Backend.Hosting;

/// <summary>A cryptographically secure random source: earlier rewards do not reveal later ones.</summary>
public sealed class SecretRandom : Random
{
    /// <summary>The number of significant bits of a <see cref="double"/>.</summary>
    private const int ExactBits = 53;

    public override int Next() => RandomNumberGenerator.GetInt32(int.MaxValue);

    public override void NextBytes(byte[] buffer) => RandomNumberGenerator.Fill(buffer);

    public override void NextBytes(Span<byte> buffer) => RandomNumberGenerator.Fill(buffer);

    /// <remarks>The base class derives all other numbers from this method.</remarks>
    protected override double Sample()
    {
        var bits = 0UL;
        RandomNumberGenerator.Fill(MemoryMarshal.AsBytes(new Span<ulong>(ref bits)));
        return (bits >> (64 - ExactBits)) / (double)(1UL << ExactBits);
    }
}
