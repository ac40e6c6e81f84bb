using System.Security.Cryptography;
using System.Text;

namespace Backend.Cluster;

/// <summary>Authenticated encryption for messages between members: without the key nobody can read, change or forge them.</summary>
internal sealed class ClusterSeal(string key)
{
    public const int NonceBytes = 12;
    private const int TagBytes = 16;
    private const int KeyBytes = 32;

    private readonly byte[] _key = HKDF.DeriveKey(HashAlgorithmName.SHA256, Encoding.UTF8.GetBytes(key), KeyBytes, info: "cluster"u8.ToArray());

    /// <param name="purpose">The message's purpose. Decryption fails with any other.</param>
    /// <returns>The encrypted message, beginning with a unique nonce.</returns>
    public byte[] Close(ReadOnlySpan<byte> message, ReadOnlySpan<byte> purpose)
    {
        var closed = new byte[NonceBytes + TagBytes + message.Length];
        var nonce = closed.AsSpan(0, NonceBytes);
        RandomNumberGenerator.Fill(nonce);
        using var cipher = new AesGcm(_key, TagBytes);
        cipher.Encrypt(nonce, message, closed.AsSpan(NonceBytes + TagBytes), closed.AsSpan(NonceBytes, TagBytes), purpose);
        return closed;
    }

    /// <returns>Null if the message was encrypted with another key or for another purpose.</returns>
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
