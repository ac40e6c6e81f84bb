namespace Game.Match.Configuration;

/// <summary>Names the asset with a match's configuration of this class, if it differs from the name of the class.</summary>
public sealed class ConfigAttribute(string asset) : ClassAttribute<DataAsset, string>(asset);
