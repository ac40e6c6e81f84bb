using System.Runtime.InteropServices;
using System.Security.Cryptography;
using Engine.Rendering;

namespace Engine.Ui;

/// <summary>The source of a picture that is drawn at its first use and then stored on disk, from where later starts load it.</summary>
/// <param name="name">
/// The name of the file; null if the picture is not stored, because it may change while its description stays the same.
/// </param>
/// <param name="describe">Returns the data that determines how the picture looks; equal data means equal pictures.</param>
/// <param name="findArtist">
/// Returns the object that draws the picture; null without a screen. Stored pictures are only valid for the same build of its assembly.
/// </param>
/// <param name="draw">Draws the picture on the main thread.</param>
/// <param name="drawAhead">Does most of the drawing on another thread.</param>
internal sealed partial class PictureSource(string? name, Func<byte[]> describe, Func<object?> findArtist, Func<Sprite?> draw, Func<Task<Func<Sprite?>>> drawAhead)
{
    [Dependency] private static partial AssetDatabase Assets { get; }
    [Dependency] private static partial DrawnPictures Pictures { get; }

    private Task<Func<Sprite?>>? _ahead;
    private MadeFile? _file;
    private Int128? _id;

    /// <summary>A hash of the description, by which equal pictures are recognised.</summary>
    public Int128 Id => _id ??= MemoryMarshal.Read<Int128>(SHA256.HashData(describe()));

    /// <summary>Whether the picture is stored on disk.</summary>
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
