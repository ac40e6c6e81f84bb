namespace Game.Match.Animals;

/// <summary>Hangs its object on a joint of the animal that its template belongs to.</summary>
public sealed partial class OnBone : Component
{
    /// <summary>A bone such as "Head", or a place such as "Weapon" or "Hat".</summary>
    [Field] public string Bone { get; set; } = "";

    internal void Hang(Transform body)
    {
        if (body.FindDeep(Bone) is { } joint)
            Transform.SetParent(joint, keepWorldPose: false);
        else
            Log.Error($"{body.Name} has no bone \"{Bone}\" for {Name}.");
    }
}
