using System.Runtime.InteropServices;
using System.Security.Cryptography;
using Engine.Rendering;

namespace Engine.Ui;

/// <summary>What a picture is drawn from when it first comes into view; then it lies on disk, and the next start only reads it.</summary>
/// <param name="name">Names the file; none for what may look different without its description telling.</param>
/// <param name="describe">Gives the same for all that look the same.</param>
/// <param name="findArtist">Gives who draws it, none while there is no screen to draw for. Another version of him may draw it in another way.</param>
/// <param name="draw">Draws it on the main thread.</param>
/// <param name="drawAhead">Does most of it on another core.</param>
internal sealed partial class PictureSource(string? name, Func<byte[]> describe, Func<object?> findArtist, Func<Sprite?> draw, Func<Task<Func<Sprite?>>> drawAhead)
{
    [Dependency] private static partial AssetDatabase Assets { get; }
    [Dependency] private static partial DrawnPictures Pictures { get; }

    private Task<Func<Sprite?>>? _ahead;
    private MadeFile? _file;
    private Int128? _id;

    /// <summary>Tells pictures apart.</summary>
    public Int128 Id => _id ??= MemoryMarshal.Read<Int128>(SHA256.HashData(describe()));

    /// <summary>It lies on disk, ready to be shown.</summary>
    public bool IsKept => File is { Exists: true };

    private MadeFile? File => name == null || Runtime.Current.Options.Headless || findArtist() is not { } artist
        ? null
        : _file ??= new MadeFile(Runtime.Current.Options, "pictures", name, [.. describe(), .. artist.GetType().Module.ModuleVersionId.ToByteArray()]);

    public Task Prepare()
    {
        if (_ahead == null && findArtist() != null)
            _ahead = File is { Exists: true } file ? Assets.MakeAhead(() => file.TryRead(PictureFile.Read) is { } kept ? () => kept : draw) : drawAhead();

        return _ahead ?? Task.CompletedTask;
    }

    public Sprite? Draw()
    {
        if (findArtist() == null)
            return null;

        var (ahead, file) = (_ahead, File);
        _ahead = null;
        var picture = ahead != null ? ahead.GetAwaiter().GetResult()() : file?.TryRead(PictureFile.Read) ?? draw();
        if (picture.Exists() && file is { Exists: false })
            Pictures.Keep(picture, file).Forget();

        return picture;
    }
}
