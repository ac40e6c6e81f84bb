namespace Game.Platform.Preferences;

/// <summary>What one level of graphics quality means.</summary>
public sealed partial class Quality
{
    [Field] public string Name { get; private set; } = "";
    [Field] public QualityLevel Level { get; private set; }

    /// <summary>Passes of shaders that ask for more detail are left out.</summary>
    [Field] public int ShaderLOD { get; private set; } = 200;

    /// <summary>Tells shaders the level.</summary>
    [Field] public string ShaderKeyword { get; private set; } = "";

    /// <summary>Frames a second for players who have not chosen any number; 0 for as many as the display shows.</summary>
    [Field] public int CapFps { get; private set; }
}
