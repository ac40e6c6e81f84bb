/*
 * Gives tests of the page view a runtime with a canvas of fixed size, a folder for page files and
 * a decoder that makes pictures from short texts. A test adds its pictures first, then calls Show
 * or Load, which write the page to a file and wait until the view reports success or failure. What
 * the view reports is collected as strings in Heard, and FindAll, Find and PlaceOf look at the
 * elements that were built.
 */
using System.Numerics;
using System.Text;
using Engine.Rendering;
using Engine.Ui;
using Game.LiveOps.Pages;
using Game.LiveOps.Popups;
using Game.Platform.Logs;

namespace Game.LiveOps.Tests.Pages.Views;

/// <summary>
/// Shows pages on a canvas of 2,202 by 1,125 units. Their picture files contain only a size: "200x100", or "200x100 3" for three frames
/// of a tenth of a second each.
/// </summary>
public abstract class PageTest : RuntimeTest, IPictureDecoder
{
    protected PageTest()
    {
        ContentTypes.Include(typeof(NativeViewController).Assembly);
        Directory.CreateDirectory(Folder);
        // The test class itself decodes pictures, so no real picture files are needed.
        Runtime.Set<IPictureDecoder>(this);
        Runtime.Get<Screen>().Resize(2202, 1125);
        View = new NativeViewController(new EngineLogger(LogLevel.Warning)) { Origin = new Uri("http://localhost") };
        View.OnPageLoaded += () => Heard.Add("loaded");
        View.OnPageFailedToLoad += error => Heard.Add("failed: " + error);
        View.OnExternalCloseCalled += () => Heard.Add("closed");
        View.OnMessageReceived += message => Heard.Add($"{message.Scheme} {message.Path} {string.Join(' ', message.Args.Select(static pair => $"{pair.Key}={pair.Value}"))}".TrimEnd());
    }

    protected NativeViewController View { get; }

    /// <summary>The messages that the view has sent, in their order.</summary>
    protected List<string> Heard { get; } = [];

    protected string Folder => Path.Combine(Runtime.Options.PersistentFolder, "page");

    public override void Dispose()
    {
        View.Dispose();
        base.Dispose();
        GC.SuppressFinalize(this);
    }

    Texture2D? IPictureDecoder.Decode(byte[] file) => Make(file);

    MovingPicture? IPictureDecoder.DecodeFrames(byte[] file, long mostBytes)
    {
        // The second word is the number of frames, so the file of a moving picture must have one:
        // "4x4 3" gives three textures of 4 by 4.
        var count = int.Parse(Encoding.UTF8.GetString(file).Split(' ')[1]);
        return new MovingPicture([.. Enumerable.Range(0, count).Select(_ => Make(file)!)], [.. Enumerable.Repeat(0.1f, count)]);
    }

    protected void AddPicture(string name, string size) => File.WriteAllText(Path.Combine(Folder, name), size);

    /// <summary>Loads a page, and shows it unless loading fails.</summary>
    protected void Show(string body, string style = "")
    {
        Load($"<html><head><style>{style}</style></head><body>{body}</body></html>");
        View.Show();
        Frames(1);
    }

    protected void Load(string page)
    {
        var file = Path.Combine(Folder, "index.html");
        File.WriteAllText(file, page);
        View.Load(file, new SimplePopupData(new PopupJsonData()));
        // Anything already in Heard ends this wait at once. A test that loads a second page must
        // clear the list before.
        Until(() => Heard.Count > 0);
    }

    /// <summary>
    /// Frames have to run while waiting, since the view makes progress in them.
    /// </summary>
    protected void Until(Func<bool> condition) =>
        Assert.True(SpinWait.SpinUntil(() => { Frames(1); return condition(); }, TimeSpan.FromSeconds(60)));

    protected IReadOnlyList<T> FindAll<T>() where T : Component =>
        Runtime.Scenes.FindFirst<PopupCanvas>() is { } canvas ? canvas.Page.SceneObject.GetComponentsInChildren<T>(includeInactive: true) : [];

    /// <summary>The element that shows a text.</summary>
    protected Text Find(string text) => Assert.Single(FindAll<Text>(), shown => shown.Value == text);

    /// <summary>Left, top, width and height of an element on the page, as players see it.</summary>
    protected static Vector4 PlaceOf(Component element)
    {
        var rect = (RectTransform)element.Transform;
        var page = rect.GetComponentInParent<PopupCanvas>()!.Page;
        Span<Vector3> corners = stackalloc Vector3[4];
        rect.GetWorldCorners(corners);
        var upperLeft = page.InverseTransformPoint(corners[1]);
        // The page has its origin in the middle and Y points up, while the result counts from the
        // upper left corner downwards. On the full canvas a corner at (-881, 337.5) becomes 220
        // from the left and 225 from the top.
        return new Vector4(upperLeft.X + page.Size.X / 2, page.Size.Y / 2 - upperLeft.Y, rect.Size.X, rect.Size.Y);
    }

    /// <summary>
    /// Content that is not two whole numbers around an "x" gives null, which stands for a file that
    /// is no picture.
    /// </summary>
    private static Texture2D? Make(byte[] file) =>
        Encoding.UTF8.GetString(file).Split(' ')[0].Split('x') is [var width, var height] && int.TryParse(width, out var x) && int.TryParse(height, out var y) ? new Texture2D(x, y) : null;
}
