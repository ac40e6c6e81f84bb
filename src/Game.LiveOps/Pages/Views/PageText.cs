using System.Globalization;
using System.Numerics;
using Engine.Ui;
using Game.Platform.Logs;

namespace Game.LiveOps.Pages;

/// <summary>Adds texts to a page. Markup in them is displayed as plain text, as pages come from outside.</summary>
/// <param name="fonts">The fonts by the names that pages use. "default" replaces unknown ones.</param>
internal sealed class PageText(ILogger logger, IReadOnlyDictionary<string, TextLook> fonts)
{
    /// <summary>The maximum font size. Larger letters would not fit on any screen.</summary>
    private const float MaxFontSize = 2000;

    public Text Add(SceneObject target, LabelConfig config)
    {
        var text = target.AddComponent<Text>();
        text.RaycastTarget = false;
        text.IsRich = config.Font is { Struck: true };
        text.Value = text.IsRich ? $"<s>{Text.Escape(config.Text ?? "")}</s>" : config.Text ?? "";
        if (config.Font is { } font)
            Style(text, config, font);

        if (config.TextShadow is { } shadow)
            AddShadow(target, shadow);

        // Calculate the layout now, so that new letters are rasterised before the page is visible.
        _ = text.Layout;
        return text;
    }

    private void Style(Text text, LabelConfig config, FontConfig font)
    {
        text.FontSize = text.MaxSize = (int)MathF.Min(font.Size, MaxFontSize);
        text.MinSize = 1;
        text.BestFit = true;
        text.AlignsOutlines = true;
        text.Color = PageColors.TryParse(font.Color, out var color) ? color : text.Color;
        text.FontStyle = font.Bold ? FontStyle.Bold : FontStyle.Normal;
        text.Look = fonts.TryGetValue(font.Family ?? "", out var look) ? look : fonts.GetValueOrDefault("default");
        text.Alignment = FindAlignment(config.VerticalAlignment, config.HorizontalAlignment);
    }

    private LayoutAlignment FindAlignment(string? vertical, string? horizontal)
    {
        var row = vertical switch { "top" => 0, "middle" => 1, "bottom" => 2, _ => -1 };
        var column = horizontal switch { "left" => 0, "center" => 1, "right" => 2, _ => -1 };
        if (row >= 0 && column >= 0)
            return (LayoutAlignment)(row * 3 + column);

        logger.LogWarning(
            $"Unsupported combination of horizontal ({horizontal}) and vertical ({vertical}) alignment values. Defaulting to left and center (upper left in the game). "
            + "Supported values are: left, center, and right for horizontal; top, middle, and bottom for vertical.");
        return LayoutAlignment.UpperLeft;
    }

    private static void AddShadow(SceneObject target, TextShadowConfig config)
    {
        var shadow = config.Outline ? target.AddComponent<Outline>() : target.AddComponent<Shadow>();
        shadow.EffectColor = PageColors.TryParse(config.Color, out var color) ? color : Color.Clear;
        var size = config.Outline ? Vector2.One : new Vector2(Parse(config.Size?.Width), Parse(config.Size?.Height));
        shadow.EffectDistance = size * new Vector2(2, -2);
    }

    private static float Parse(string? number) => float.TryParse(number, NumberStyles.Float, CultureInfo.InvariantCulture, out var value) ? value : 0;
}
