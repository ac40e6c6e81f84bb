using System.Runtime.InteropServices;
using System.Security.Cryptography;

namespace Backend.Hosting;

/// <summary>Chance that nobody foresees, however much he has won before (cryptographically secure).</summary>
public sealed class SecretRandom : Random
{
    /// <summary>A <see cref="double"/> is exact to so many bits.</summary>
    private const int ExactBits = 53;

    public override int Next() => RandomNumberGenerator.GetInt32(int.MaxValue);

    public override void NextBytes(byte[] buffer) => RandomNumberGenerator.Fill(buffer);

    public override void NextBytes(Span<byte> buffer) => RandomNumberGenerator.Fill(buffer);

    /// <remarks>All other numbers come from here.</remarks>
    protected override double Sample()
    {
        var bits = 0UL;
        RandomNumberGenerator.Fill(MemoryMarshal.AsBytes(new Span<ulong>(ref bits)));
        return (bits >> (64 - ExactBits)) / (double)(1UL << ExactBits);
    }
}
