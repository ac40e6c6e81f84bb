namespace Game.Platform.Ui;

public static class ColorExtensions
{
    /// <summary>Returns the colour with another opacity. Values outside 0 to 1 stay as they are.</summary>
    public static Color WithAlpha(this Color c, float alpha) => c with { A = alpha };
}
