namespace Game.Match.Weapons;

/// <summary>The colours of places that will be hit. They become stronger as the hit approaches.</summary>
internal static class ThreatColors
{
    private const float WeakDamage = 200;
    private const float StrongDamage = 500;

    /// <summary>The colour of the rim: white for players whom the attack spares, and red for others.</summary>
    public static Color Rim(bool isFriendly, float progress) =>
        (isFriendly ? new Color(1, 1, 1) : new Color(1, 0, 0)) with { A = (0.75f * progress + 0.25f) * 0.5f };

    /// <summary>The colour of the area, from yellow to red by damage.</summary>
    public static Color Fill(int damage, float progress)
    {
        var strength = Math.Clamp((damage - WeakDamage) / (StrongDamage - WeakDamage), 0, 1);
        return Fill(1, 0.92156863f * (1 - strength), 0.015686275f * (1 - strength), progress);
    }

    public static Color Fill(float red, float green, float blue, float progress) => new(red, green, blue, 0.35f * progress * progress + 0.1f);
}
