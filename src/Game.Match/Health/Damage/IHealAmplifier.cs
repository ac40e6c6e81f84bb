namespace Game.Match.Health;

/// <summary>Changes how much its object is healed.</summary>
public interface IHealAmplifier
{
    int Amplify(int amount, ChangeHealthOrigin origin);
}
