namespace Game.Platform.Preferences;

/// <summary>The quality for one model, graphics card or tier.</summary>
public partial record struct QualityIdMap
{
    [Field] public string Id { get; set; }
    [Field] public int Quality { get; set; }
}
