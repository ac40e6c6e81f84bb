using Engine;

namespace Game.Match.Health;

/// <summary>The status values that players have; all sides number them by their order here.</summary>
public sealed partial class StatusSystemConfig : DataAsset
{
    [Field] public List<StatusValue> StatusValues { get; set; } = [];

    protected override void OnLoad()
    {
        for (var i = 0; i < StatusValues.Count; i++)
            StatusValues[i].ValueKey = i;
    }
}
