/*
 * Builds the scene objects of a page from its configuration. RenderPopup copies the canvas
 * template and runs RenderObject on each top element, which creates one object, adds its
 * components, places it and then descends into its children. A single Page record carries the
 * pictures, the tap handler, the page size and the shared time budget through the whole recursion.
 */
using System.Numerics;
using System.Text.RegularExpressions;
using Engine.Ui;
using Game.Platform.Logs;
using Game.Platform.Sound;

namespace Game.LiveOps.Pages;

/// <summary>Renders pages with the UI components of the game's own screens.</summary>
/// <param name="sortingOrder">The order of the page among canvases of the same depth.</param>
public sealed partial class NativePopupRenderer(ILogger logger, IReadOnlyDictionary<string, TextLook> builtinFonts, short sortingOrder) : IPopupRenderer
{
    private const string CanvasTemplate = "Popup canvas";

    [Dependency] private partial AssetDatabase Assets { get; }

    private readonly PageText _texts = new(logger, builtinFonts);

    public async Task<SceneObject> RenderPopup(PopupConfig popupConfig, PagePictures pictures, Action<PopupClick> onClick, bool debugMode, CancellationToken cancellation)
    {
        var template = Assets.Load<PopupCanvas>(CanvasTemplate) ?? throw new InvalidOperationException($"There is no template \"{CanvasTemplate}\".");
        var root = template.SceneObject.Instantiate();
        root.KeepAcrossScenes();
        root.GetComponent<Canvas>()!.SortingOrder = sortingOrder;
        var area = root.GetComponent<PopupCanvas>()!.Page;
        // One FrameShare serves the whole page, so all elements draw on the same budget. It also
        // carries the cancellation.
        var page = new Page(pictures, onClick, debugMode, (int)area.Size.X, (int)area.Size.Y, new FrameShare(cancellation));
        // Building can take several frames, so the root is hidden to keep a half-built page off
        // the screen.
        root.SetActive(false);
        try
        {
            foreach (var element in popupConfig.Objects)
                await RenderObject(area, element, page);
        }
        catch
        {
            // Cancellation also ends up here, because Take throws. The caller never receives the
            // root then, so it has to be destroyed here.
            root.Destroy();
            throw;
        }

        return root;
    }

    private async Task RenderObject(RectTransform parent, ObjectConfig config, Page page)
    {
        // The budget is checked only between elements; the work on one element is never split.
        await page.Share.Take();
        var area = parent.Size;
        var rect = RectTransform.Create("Object", parent);
        // Both anchors are the parent's top left corner, so SizeDelta is the element's full size.
        rect.AnchorMin = rect.AnchorMax = new Vector2(0, 1);
        rect.SizeDelta = PagePlace.FindSize(config.Size, area, page.Width, page.Height);
        if (page.IsDebugged)
            rect.AddComponent<ObjectConfigViewer>().SetConfig(config);

        foreach (var component in config.Components)
            Add(component, rect, page);

        // The component may have changed the element's height.
        var corner = PagePlace.FindCorner(config, area, rect.Size);
        // The pivot is the centre, so the element turns about its middle. The position therefore
        // adds half the size to the corner, downwards with a minus: corner (10, -20) and size 100
        // x 40 give (60, -40).
        rect.Pivot = new Vector2(0.5f);
        rect.AnchoredPosition = corner + rect.Size * new Vector2(0.5f, -0.5f);
        rect.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, float.DegreesToRadians(config.Rotation.Z));
        // Children come last, as their size and place are computed from this element's final size.
        foreach (var child in config.Objects)
            await RenderObject(rect, child, page);
    }

    private void Add(ComponentConfig config, RectTransform target, Page page)
    {
        // TimerConfig is also a LabelConfig, so its case has to come first. GifConfig has no case
        // of its own and is told apart in AddImage.
        switch (config)
        {
            case TimerConfig timer:
                PageCountdown.Add(timer, target, _texts);
                break;
            case LabelConfig label:
                _texts.Add(AddChild("label", target), label);
                break;
            case ImageConfig image:
                AddImage(image, target, page.Pictures);
                break;
            case ButtonConfig button:
                AddButton(button, target, page.OnClick);
                break;
            case VideoConfig video:
                target.AddComponent<VideoPlayer>().Play(video);
                break;
        }
    }

    private void AddImage(ImageConfig config, RectTransform target, PagePictures pictures)
    {
        if (pictures.Find(config.Location) is not { } picture)
        {
            logger.LogError(config is GifConfig ? "[PopupTool] error while creating gif: null config data" : "[PopupTool] error while creating image: null config data");
            // The element stays, with its size and children but without a picture.
            return;
        }

        var image = target.AddComponent<RawImage>();
        if (config is GifConfig)
        {
            // Stays disabled until GifController shows its first frame.
            image.Enabled = false;
            target.AddComponent<GifController>().Setup(picture, image);
        }
        else
            image.Texture = picture.Frames[0];

        // The width is kept and the height cut to a whole number: a 300 x 200 picture in an
        // element 100 wide gets a height of 66.
        if (config.KeepRatio)
            target.SizeDelta = new Vector2(target.Size.X, MathF.Truncate(picture.Frames[0].Height / (float)picture.Frames[0].Width * target.Size.X));
    }

    private static void AddButton(ButtonConfig config, RectTransform target, Action<PopupClick> onClick)
    {
        // Looks for a picture added by an earlier component of the element, so the image has to
        // precede the button in the list. An element whose picture was not found gets a touch area
        // too.
        if (!target.SceneObject.GetComponent<RawImage>().Exists())
            target.AddComponent<TouchArea>();

        var button = target.AddComponent<Button>();
        // Such a button keeps its Button component, but has no bounce, sound or handler.
        if (config.Disabled || FindClick(config) is not { } click)
            return;

        target.AddComponent<Bounce>();
        target.AddComponent<ClickSound>();
        button.OnClick.Add(() => onClick(click));
    }

    /// <summary>The message that a tap sends; null for none. Buttons with an id only send one if they belong to an offer.</summary>
    private static PopupClick? FindClick(ButtonConfig config)
    {
        if (config.Name == null)
            return new PopupClick(config.Action, config.Event);

        // The id "trigger-offer-2" gives offerIndex=2, whatever action and event the button has.
        // Any id that does not match makes the button do nothing.
        return OfferIndex.Match(config.Name) is { Success: true } offer ? new PopupClick("event", $"popuptool://buyoffer?offerIndex={offer.Groups[1].Value}") : null;
    }

    private static SceneObject AddChild(string name, RectTransform target)
    {
        var child = RectTransform.Create(name, target);
        child.Stretch();
        return child.SceneObject;
    }

    /// <summary>
    /// The word boundaries allow other words around the match: "big trigger-offer-12" gives 12, but
    /// "trigger-offer-12a" does not match.
    /// </summary>
    [GeneratedRegex(@"\btrigger-offer-([0-9]+)\b")]
    private static partial Regex OfferIndex { get; }

    /// <summary>The data that all elements of a page share.</summary>
    private sealed record Page(PagePictures Pictures, Action<PopupClick> OnClick, bool IsDebugged, int Width, int Height, FrameShare Share);
}
