/*
 * Encrypts bytes with AES-GCM into one array laid out as nonce, tag and ciphertext, and turns such
 * an array back into UTF-8 text. ProtectedPreferences keeps its content in this layout, so a
 * change to it makes stored accounts unreadable.
 */
using System.Security.Cryptography;
using System.Text;

namespace Game.Platform.Preferences;

/// <summary>Authenticated encryption: decrypting fails if the bytes were changed.</summary>
internal static class SealedBox
{
    public const int KeyLength = 32;

    private const int NonceLength = 12;
    private const int TagLength = 16;
    private const int HeadLength = NonceLength + TagLength;

    public static byte[] Close(ReadOnlySpan<byte> content, byte[] key)
    {
        var box = new byte[HeadLength + content.Length];
        var nonce = box.AsSpan(0, NonceLength);
        // Each call needs a new nonce, because AES-GCM loses its protection when one key is used
        // twice with the same nonce.
        RandomNumberGenerator.Fill(nonce);
        using var cipher = new AesGcm(key, TagLength);
        cipher.Encrypt(nonce, content, box.AsSpan(HeadLength), box.AsSpan(NonceLength, TagLength));
        return box;
    }

    /// <exception cref="CryptographicException">The data is damaged, or the key is wrong.</exception>
    public static string Open(ReadOnlySpan<byte> box, byte[] key)
    {
        // Below 28 bytes the slices for nonce and tag would not exist. Exactly 28 is valid and
        // stands for empty content.
        if (box.Length < HeadLength || key.Length != KeyLength)
            throw new CryptographicException("The box is too short.");

        var content = new byte[box.Length - HeadLength];
        using var cipher = new AesGcm(key, TagLength);
        cipher.Decrypt(box[..NonceLength], box[HeadLength..], box[NonceLength..HeadLength], content);
        return Encoding.UTF8.GetString(content);
    }
}
