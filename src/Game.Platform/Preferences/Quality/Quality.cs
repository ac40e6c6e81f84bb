namespace Game.Platform.Preferences;

/// <summary>The settings of one level of graphics quality.</summary>
public sealed partial class Quality
{
    [Field] public string Name { get; private set; } = "";
    [Field] public QualityLevel Level { get; private set; }

    /// <summary>The highest level of detail for shader passes. Passes with a higher level are skipped.</summary>
    [Field] public int ShaderLOD { get; private set; } = 200;

    /// <summary>The keyword that is set for shaders.</summary>
    [Field] public string ShaderKeyword { get; private set; } = "";

    /// <summary>Frames per second for players who have not chosen a limit; 0 for the refresh rate of the display.</summary>
    [Field] public int CapFps { get; private set; }
}
