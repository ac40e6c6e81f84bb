using System.Runtime.InteropServices;
using System.Security.Cryptography;

namespace Engine.Ui;

/// <summary>What a picture is drawn from whenever it comes into view.</summary>
/// <param name="describe">Gives the same for all that look the same.</param>
/// <param name="draw">Gives none while there is no screen to draw for.</param>
/// <param name="drawAhead">Does most of it on another core; none for what only the main thread can draw.</param>
/// <param name="isKept">Tells whether it lies on disk, ready to be shown.</param>
internal sealed class PictureSource(Func<byte[]> describe, Func<Sprite?> draw, Func<Task<Func<Sprite?>>?>? drawAhead = null, Func<bool>? isKept = null)
{
    private Task<Func<Sprite?>>? _ahead;

    private Int128? _id;

    /// <summary>Tells pictures apart.</summary>
    public Int128 Id => _id ??= MemoryMarshal.Read<Int128>(SHA256.HashData(describe()));

    public bool IsKept => isKept?.Invoke() ?? false;

    public Task Prepare() => (_ahead ??= drawAhead?.Invoke()) ?? Task.CompletedTask;

    public Sprite? Draw()
    {
        if (_ahead is not { } ahead)
            return draw();

        _ahead = null;
        return ahead.GetAwaiter().GetResult()();
    }
}
