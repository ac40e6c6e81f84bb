/*
 * Describes an environment as data: an ordered array of sections, each of which combines a
 * reusable SectionSpec with its own kits and a minimum quality level, which is Low unless set.
 */
namespace Game.Match.Arena;

/// <summary>An arena as a list of sections.</summary>
public sealed partial class EnvironmentSpec : DataAsset
{
    [Field] private string _bakeSceneFolder = "";
    [Field] private string _bakeSceneName = "";
    [Field] private SectionConnector[] _environmentSections = [];

    public string BakeSceneFolder => _bakeSceneFolder;
    public string BakeSceneName => _bakeSceneName;
    public IReadOnlyList<SectionConnector> EnvironmentSections => _environmentSections;
}

/// <summary>A section of the environment, with its own kits.</summary>
public sealed partial class SectionConnector : IContentRecord
{
    [Field] public SectionSpec? Section { get; set; }
    [Field] public SocketKitSpec? SocketKit { get; set; }
    [Field] public MaterialKitSpec? MaterialKit { get; set; }
    [Field] public QualityLevel MinQualityLevelRequired { get; set; }

    /// <summary>
    /// Falls back to the class name while no section is assigned, so the entry still has a label.
    /// </summary>
    public override string ToString() => Section.Exists() ? Section.Name : nameof(SectionConnector);
}
