namespace Game.Match.Configuration;

/// <summary>Names the asset that holds a match's configuration of this class, where it has not the name of the class.</summary>
public sealed class ConfigAttribute(string asset) : ClassAttribute<DataAsset, string>(asset);
