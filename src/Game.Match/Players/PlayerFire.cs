namespace Game.Match.Players;

/// <summary>Shows flames on a player while any source of fire burns them.</summary>
internal sealed class PlayerFire(PlayerRendererController player)
{
    /// <summary>Long enough for damage that comes late, or the flames would flicker on a bad line.</summary>
    private const float SecondsOfArenaFire = 1;

    private double _lastArenaFire = double.NegativeInfinity;
    private Origins _origins;

    [Flags]
    private enum Origins
    {
        None = 0,
        Redzone = 2,
        Molotov = 4,
    }

    /// <summary>Called when the burning edge of the arena has damaged the player.</summary>
    public void OnArenaFire() => _lastArenaFire = Runtime.Current.Time.Now;

    public void SetMolotov(bool burns) => Switch(Origins.Molotov, burns);

    public void Update() => Switch(Origins.Redzone, Runtime.Current.Time.Now - _lastArenaFire < SecondsOfArenaFire);

    private void Switch(Origins origin, bool burns)
    {
        var before = _origins;
        _origins = burns ? before | origin : before & ~origin;
        if (before == Origins.None && _origins != Origins.None)
            player.Renderer!.Status.StartFireEffect();
        else if (before != Origins.None && _origins == Origins.None)
            player.Renderer!.Status.StopFireEffect();
    }
}
