/*
 * Clears expired bonuses from the list at each call, then compounds those for the owner's side of
 * the hit, dealing or receiving.
 */
using Game.Match.Simulation;

namespace Game.Match.Health;

/// <summary>Adds a player's temporary damage bonuses to hits, and removes expired ones.</summary>
public sealed class PlayerDamageAmplifierScheduler(SceneObject owner) : IDamageAmplifier
{
    /// <summary>
    /// Origins index the span below, so this must name the last enum member.
    /// </summary>
    private const int Origins = (int)PlayerDamageAmplifyOrigin.AlphaHowl + 1;

    public List<TemporaryDamageAmplify> DamageBonuses { get; } = [];

    public int AmplifyDamage(int damage, SceneObject objectWhoReceivedDamage, ref HitData hitData)
    {
        // Runs backwards, so that removing an entry does not shift one still to be checked.
        for (var i = DamageBonuses.Count - 1; i >= 0; i--)
        {
            if (DamageBonuses[i].FinalTick < GameCore.Tick)
                DamageBonuses.RemoveAt(i);
        }

        var isReceiving = objectWhoReceivedDamage == owner;
        Span<float> largest = stackalloc float[Origins];
        foreach (var bonus in DamageBonuses)
        {
            if (bonus.AmplifyDamageReceived != isReceiving)
                continue;

            // Each bonus works on the damage already raised: two of 0.5 turn 100 into 150, then
            // 225.
            if (bonus.Type == TemporaryDamageAmplifyType.Default)
                damage += (int)(bonus.DamageBonusPercentage * damage);
            else
                largest[(int)bonus.Origin] = MathF.Max(largest[(int)bonus.Origin], bonus.DamageBonusPercentage);
        }

        foreach (var percentage in largest)
            damage += (int)(percentage * damage);

        return damage;
    }
}
