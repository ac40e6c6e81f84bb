namespace Game.Match.Health;

/// <summary>Hears of the damage that its object does to others.</summary>
public interface IAttacker
{
    void OnCauseDamage(AttackerCauseDamageData data);
}
