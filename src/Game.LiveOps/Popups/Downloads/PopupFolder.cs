using System.Text;
using System.Text.Json;
using System.Text.RegularExpressions;

namespace Game.LiveOps.Popups;

/// <summary>Where a popup is kept: its page, its pictures, and how the service described it.</summary>
/// <remarks>Any thread may use it, one at a time.</remarks>
internal sealed partial class PopupFolder(string root, string popupId)
{
    private const string PageFile = "index.html";
    private const string DoneFile = "done.bin";
    private const string MetadataEnding = ".metadata";

    private readonly string _path = Path.Combine(root, popupId);

    public string HtmlPath => Path.Combine(_path, PageFile);

    private string MetadataPath => Path.Combine(_path, popupId + MetadataEnding);
    private string DonePath => Path.Combine(_path, DoneFile);

    /// <summary>Names of popups and pictures come from outside, and must not lead anywhere else.</summary>
    public static bool IsPlainName(string name) => PlainName().IsMatch(name);

    /// <summary>Where a picture belongs; none if it would take the place of something else.</summary>
    public string? FindImagePath(RemoteImageData image) =>
        IsPlainName(image.ImageName) && image.ImageName is not (PageFile or DoneFile) && !image.ImageName.EndsWith(MetadataEnding, StringComparison.Ordinal) ? Path.Combine(_path, image.ImageName) : null;

    /// <summary>What is kept here, if all of it is.</summary>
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

    /// <summary>Makes room for what the service has just said. Pictures are kept if it had said the same before, and something was missing.</summary>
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

    /// <summary>Nothing is missing.</summary>
    public void Finish() => File.WriteAllBytes(DonePath, [0]);

    /// <summary>Something is missing after all.</summary>
    public void Reopen() => File.Delete(DonePath);

    [GeneratedRegex(@"^[\p{L}\p{N}_-][\p{L}\p{N}_. -]{0,63}\z")]
    private static partial Regex PlainName();
}

/// <param name="Language">The one in which the service was asked for it.</param>
/// <param name="Service">Who gave it.</param>
internal sealed record StoredPopup(PopupJsonData Popup, string Language, string? Service);
