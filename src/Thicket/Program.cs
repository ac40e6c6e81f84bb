using Thicket;

return args switch
{
    ["build-content", .. var arguments] => BuildContent.Run(arguments),
    _ => 0,
};
