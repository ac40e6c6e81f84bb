namespace Game.Match.Simulation;

/// <summary>A switch that specials, items and statuses can share. It stays on until each of them that has switched it on has switched it off.</summary>
public struct SharedSwitch
{
    private int _owners;

    public readonly bool IsOn => _owners > 0;

    public void Set(bool isOn) => _owners = Math.Max(_owners + (isOn ? 1 : -1), 0);
}
