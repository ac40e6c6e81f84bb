namespace Game.Match.Health;

/// <summary>Changes the damage of hits that its object deals or receives.</summary>
public interface IDamageAmplifier
{
    /// <param name="hitData">The hit, which an amplifier may mark as critical.</param>
    int AmplifyDamage(int damage, SceneObject objectWhoReceivedDamage, ref HitData hitData);
}
