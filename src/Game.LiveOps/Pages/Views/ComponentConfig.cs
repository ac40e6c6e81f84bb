namespace Game.LiveOps.Pages;

/// <summary>Something that an element of a page shows or does.</summary>
public abstract class ComponentConfig
{
    /// <summary>Names the kind to whoever looks into a page.</summary>
    public abstract string Type { get; }
}

/// <summary>A picture.</summary>
public class ImageConfig : ComponentConfig
{
    public override string Type => "image";

    /// <summary>The element becomes as high as the picture is at its width.</summary>
    public bool KeepRatio { get; set; }

    /// <summary>A file in the folder of the page, or an address on the web.</summary>
    public string? Location { get; set; }

    /// <summary>The file itself, there before the page is built.</summary>
    public byte[]? Data { get; set; }
}

/// <summary>A picture that moves, from a GIF file.</summary>
public sealed class GifConfig : ImageConfig;

/// <summary>Makes the element answer taps.</summary>
public sealed class ButtonConfig : ComponentConfig
{
    public override string Type => "button";

    /// <summary>"url" if the event is an address on the web, else "event".</summary>
    public string? Action { get; set; }

    /// <summary>The address that a tap reports.</summary>
    public string? Event { get; set; }
    public bool Disabled { get; set; }

    /// <summary>The id of the element, by which buttons of offers are known.</summary>
    public string? Name { get; set; }
}

/// <summary>A text.</summary>
public class LabelConfig : ComponentConfig
{
    public override string Type => "label";

    public FontConfig? Font { get; set; }
    public TextShadowConfig? TextShadow { get; set; }
    public string? Text { get; set; }

    /// <summary>"top", "middle" or "bottom".</summary>
    public string? VerticalAlignment { get; set; }

    /// <summary>"left", "center" or "right".</summary>
    public string? HorizontalAlignment { get; set; }
}

/// <summary>A text that counts down.</summary>
public sealed class TimerConfig : LabelConfig
{
    public override string Type => "timer";

    /// <summary>The moment at which the time is up, as the page writes it.</summary>
    public string? EndDateTime { get; set; }
}

/// <summary>A film.</summary>
public sealed class VideoConfig : ComponentConfig
{
    public override string Type => "video";

    public string? Url { get; set; }

    /// <summary>The film's file, once it is there.</summary>
    public string? FullPath { get; set; }
}

/// <summary>How letters look.</summary>
public sealed class FontConfig
{
    public string? Family { get; set; }

    /// <summary>In points.</summary>
    public float Size { get; set; }
    public string? Color { get; set; }
    public bool Bold { get; set; }
}

/// <summary>A second, coloured form below letters.</summary>
public sealed class TextShadowConfig
{
    /// <summary>Surrounds the letters, in place of lying aside.</summary>
    public bool Outline { get; set; }

    /// <summary>How far aside it lies, as plain numbers.</summary>
    public SizeConfig? Size { get; set; }
    public string? Color { get; set; }
}
