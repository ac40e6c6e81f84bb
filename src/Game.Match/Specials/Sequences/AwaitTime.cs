using Game.Match.Skills;

namespace Game.Match.Specials;

/// <summary>Waits a thousand ticks for each unit of its own parameter <see cref="NetworkDataType.Duration"/>.</summary>
public sealed partial class AwaitTime : SkillElement, ISkillElement
{
    private float _delta;

    public void Initialize() => _delta = 0;

    public bool ShouldExit() => _delta >= Parameters.Get<float>(NetworkDataType.Duration);

    public bool Execute(SkillSequencer context, NetworkData parameters, int deltaTick)
    {
        _delta += deltaTick * 0.001f;
        return true;
    }
}
