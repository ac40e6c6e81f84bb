namespace Game.Match.Health;

/// <summary>Changes the damage of hits that its object deals or receives.</summary>
public interface IDamageAmplifier
{
    int AmplifyDamage(int damage, SceneObject objectWhoReceivedDamage, HitData hitData);
}
