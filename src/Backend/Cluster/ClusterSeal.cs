using System.Security.Cryptography;
using System.Text;

namespace Backend.Cluster;

/// <summary>Authenticated encryption of what members send to each other: nobody without their key can read it, change it or write the like.</summary>
internal sealed class ClusterSeal(string key)
{
    public const int NonceBytes = 12;
    private const int TagBytes = 16;
    private const int KeyBytes = 32;

    private readonly byte[] _key = HKDF.DeriveKey(HashAlgorithmName.SHA256, Encoding.UTF8.GetBytes(key), KeyBytes, info: "cluster"u8.ToArray());

    /// <param name="purpose">What the message is for; it opens for nothing else.</param>
    /// <returns>The message, which begins with a nonce that no other one has.</returns>
    public byte[] Close(ReadOnlySpan<byte> message, ReadOnlySpan<byte> purpose)
    {
        var closed = new byte[NonceBytes + TagBytes + message.Length];
        var nonce = closed.AsSpan(0, NonceBytes);
        RandomNumberGenerator.Fill(nonce);
        using var cipher = new AesGcm(_key, TagBytes);
        cipher.Encrypt(nonce, message, closed.AsSpan(NonceBytes + TagBytes), closed.AsSpan(NonceBytes, TagBytes), purpose);
        return closed;
    }

    /// <returns>None when somebody else has written it, or for another purpose.</returns>
    public byte[]? Open(ReadOnlySpan<byte> closed, ReadOnlySpan<byte> purpose)
    {
        if (closed.Length < NonceBytes + TagBytes)
            return null;

        var message = new byte[closed.Length - NonceBytes - TagBytes];
        using var cipher = new AesGcm(_key, TagBytes);
        try
        {
            cipher.Decrypt(closed[..NonceBytes], closed[(NonceBytes + TagBytes)..], closed.Slice(NonceBytes, TagBytes), message, purpose);
            return message;
        }
        catch (AuthenticationTagMismatchException)
        {
            return null;
        }
    }
}
