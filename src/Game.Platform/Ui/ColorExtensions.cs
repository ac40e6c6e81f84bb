namespace Game.Platform.Ui;

public static class ColorExtensions
{
    /// <summary>The same colour, so opaque; values beyond 0 and 1 stay as they are.</summary>
    public static Color WithAlpha(this Color c, float alpha) => c with { A = alpha };
}
