namespace Game.Match.Items;

/// <summary>Lets its player's med-kit work by itself when a hit would be the last.</summary>
public interface IUseKitBeforeDie
{
    /// <summary>The share of the kit's usual effect.</summary>
    float EffectivenessPercentage { get; }
}
