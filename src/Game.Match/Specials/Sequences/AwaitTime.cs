using Game.Match.Skills;

namespace Game.Match.Specials;

/// <summary>Waits. Its own parameter <see cref="NetworkDataType.Duration"/> counts in thousands of ticks.</summary>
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
