namespace Game.Match.Animals;

/// <summary>Attaches its object to a bone of the animal that its template belongs to.</summary>
public sealed partial class OnBone : Component
{
    /// <summary>Name of the bone, such as "Head", or of an attachment point, such as "Weapon" or "Hat".</summary>
    [Field] public string Bone { get; set; } = "";

    internal void Hang(Transform body)
    {
        if (body.FindDeep(Bone) is { } joint)
            Transform.SetParent(joint, keepWorldPose: false);
        else
            Log.Error($"{body.Name} has no bone \"{Bone}\" for {Name}.");
    }
}
