using Engine.Animation;

namespace Engine.Sculpting;

/// <summary>The bones that many models share, so that one set of clips moves them all. A game provides its own.</summary>
public class Skeleton
{
    private readonly Dictionary<string, Bone> _byName = new(StringComparer.Ordinal);

    public Skeleton()
    {
    }

    protected Skeleton(IEnumerable<Bone> bones)
    {
        foreach (var bone in bones)
            _byName.Add(bone.Name, bone);
    }

    /// <summary>The bone whose movement is scaled with its height, such as the hips: in a model with longer legs they move farther.</summary>
    public virtual string Carrier => "";

    public Bone? Find(string name) => _byName.TryGetValue(name, out var bone) ? bone : null;

    /// <summary>Corrects the height of a clip's body so that it touches the floor.</summary>
    public virtual BoneTrack[] Ground(BoneTrack[] tracks) => tracks;
}
