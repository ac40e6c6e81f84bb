using System.Runtime.InteropServices;
using System.Security.Cryptography;

namespace Engine.Ui;

/// <summary>What a picture is drawn from whenever it comes into view.</summary>
/// <param name="Identify">Gives the same for sources that look the same.</param>
/// <param name="Draw">Gives none while there is no screen to draw for.</param>
internal sealed record PictureSource(Func<Int128> Identify, Func<Sprite?> Draw)
{
    public static Int128 IdentityOf(ReadOnlySpan<byte> content) => MemoryMarshal.Read<Int128>(SHA256.HashData(content));
}
