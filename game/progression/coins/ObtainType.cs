/*
 * Tags a coin payment with its source; Rewards passes it to the coin window.
 */
namespace Parlour;

/// <summary>Where coins come from.</summary>
public enum ObtainType
{
    OT_SEVEN_REWARD, OT_ONLINE_REWARD, OT_FREE_COIN, OT_PURCHASE, OT_FINISH_VIDEO, OT_SHOP_QUIT_VIDEO, OT_GAME_VIDEO, OT_THIRD_LOGIN,
    OT_MISSION_REWARD, OT_LEVEL_UP, OT_ROULETTE, NONE,
}
