namespace Game.LiveOps.Pages;

/// <summary>A component of a page's element, such as a picture or a text.</summary>
public abstract class ComponentConfig
{
    /// <summary>The kind of the component, for debugging.</summary>
    public abstract string Type { get; }
}

public class ImageConfig : ComponentConfig
{
    public override string Type => "image";

    /// <summary>True to compute the element's height from its width and the picture's proportions.</summary>
    public bool KeepRatio { get; set; }

    /// <summary>The file name in the page's folder, or a web address.</summary>
    public string? Location { get; set; }

    /// <summary>The content of the file. Must be loaded before the page is built.</summary>
    public byte[]? Data { get; set; }
}

/// <summary>An animated picture from a GIF file.</summary>
public sealed class GifConfig : ImageConfig;

/// <summary>Makes the element a button.</summary>
public sealed class ButtonConfig : ComponentConfig
{
    public override string Type => "button";

    /// <summary>The kind of the event: "url" for an address on the web, else "event".</summary>
    public string? Action { get; set; }

    /// <summary>The address that is reported after a tap.</summary>
    public string? Event { get; set; }
    public bool Disabled { get; set; }

    /// <summary>The id of the element. It identifies the buttons of offers.</summary>
    public string? Name { get; set; }
}

public class LabelConfig : ComponentConfig
{
    public override string Type => "label";

    public FontConfig? Font { get; set; }
    public TextShadowConfig? TextShadow { get; set; }
    public string? Text { get; set; }

    /// <summary>The vertical alignment: "top", "middle" or "bottom".</summary>
    public string? VerticalAlignment { get; set; }

    /// <summary>The horizontal alignment: "left", "center" or "right".</summary>
    public string? HorizontalAlignment { get; set; }
}

/// <summary>A text that shows a countdown.</summary>
public sealed class TimerConfig : LabelConfig
{
    public override string Type => "timer";

    /// <summary>The end of the countdown, as written in the page.</summary>
    public string? EndDateTime { get; set; }
}

public sealed class VideoConfig : ComponentConfig
{
    public override string Type => "video";

    public string? Url { get; set; }

    /// <summary>The path of the video file; null until it is downloaded.</summary>
    public string? FullPath { get; set; }
}

/// <summary>The font of a text.</summary>
public sealed class FontConfig
{
    public string? Family { get; set; }

    /// <summary>The size in points.</summary>
    public float Size { get; set; }
    public string? Color { get; set; }
    public bool Bold { get; set; }

    /// <summary>True to draw a line through the letters.</summary>
    public bool Struck { get; set; }
}

/// <summary>The shadow or outline of a text.</summary>
public sealed class TextShadowConfig
{
    /// <summary>True for an outline, false for a shadow.</summary>
    public bool Outline { get; set; }

    /// <summary>The shadow's offset, as numbers without a unit.</summary>
    public SizeConfig? Size { get; set; }
    public string? Color { get; set; }
}
