using System.Text;
using System.Text.Json;
using System.Text.RegularExpressions;

namespace Game.LiveOps.Popups;

/// <summary>The folder of a popup, with its page, its pictures and the service's description.</summary>
/// <remarks>Can be used from any thread, but not in parallel.</remarks>
internal sealed partial class PopupFolder(string root, string popupId)
{
    private const string PageFile = "index.html";
    private const string DoneFile = "done.bin";
    private const string MetadataEnding = ".metadata";

    private readonly string _path = Path.Combine(root, popupId);

    public string HtmlPath => Path.Combine(_path, PageFile);

    private string MetadataPath => Path.Combine(_path, popupId + MetadataEnding);
    private string DonePath => Path.Combine(_path, DoneFile);

    /// <summary>True if the name is safe as a file name. Names come from outside and must not lead to other folders.</summary>
    public static bool IsPlainName(string name) => PlainName().IsMatch(name);

    /// <summary>The path for a picture; null if its name is invalid or would overwrite another file of the popup.</summary>
    public string? FindImagePath(RemoteImageData image) =>
        IsPlainName(image.ImageName) && image.ImageName is not (PageFile or DoneFile) && !image.ImageName.EndsWith(MetadataEnding, StringComparison.Ordinal) ? Path.Combine(_path, image.ImageName) : null;

    /// <summary>Reads the stored description; null if the popup is incomplete.</summary>
    public StoredPopup? Read()
    {
        try
        {
            return File.Exists(DonePath) && File.Exists(HtmlPath) ? JsonSerializer.Deserialize<StoredPopup>(File.ReadAllBytes(MetadataPath)) : null;
        }
        catch (Exception exception) when (exception is JsonException or IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    /// <summary>Prepares the folder for a download. If an earlier download of the same version was interrupted, its pictures are kept.</summary>
    public void Begin(StoredPopup popup)
    {
        var metadata = JsonSerializer.SerializeToUtf8Bytes(popup);
        if (File.Exists(MetadataPath) && File.ReadAllBytes(MetadataPath).AsSpan().SequenceEqual(metadata))
            return;

        if (Directory.Exists(_path))
            Directory.Delete(_path, recursive: true);

        AtomicFile.Write(MetadataPath, stream => stream.Write(metadata));
    }

    public void WritePage(string html) => AtomicFile.Write(HtmlPath, stream => stream.Write(Encoding.UTF8.GetBytes(html + "\n")));

    /// <summary>Marks the popup as complete.</summary>
    public void Finish() => File.WriteAllBytes(DonePath, [0]);

    /// <summary>Has the popup downloaded again, with all its pictures: one of them may be damaged.</summary>
    public void Reopen() => File.Delete(MetadataPath);

    [GeneratedRegex(@"^[\p{L}\p{N}_-][\p{L}\p{N}_. -]{0,63}\z")]
    private static partial Regex PlainName();
}

/// <param name="Language">The language in which the popup was requested.</param>
/// <param name="Service">The name of the service from which it comes.</param>
internal sealed record StoredPopup(PopupJsonData Popup, string Language, string? Service);
